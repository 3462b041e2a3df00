// node draw/reel.js: what the film reel is made of, and what lies behind it; ships with the app.
const fs = require('fs');
const path = require('path');
const lib = require('./lib.js');
const { r, f, rad, each, spark, box, oval, lin, fill, line, clip, put, glow } = lib;

const app = path.join(__dirname, '../../../content/pictures/spin');
const write = (name, w, h, paint, seed = 3) => fs.writeFileSync(path.join(app, name + '.svg'), lib.page(paint, { size: [w, h], seed }));

write(
  'hall',
  1600,
  900,
  () =>
    fill(box(0, 0, 1600, 900), lin(['#150d45', '#3b1d8c', '#7a2aa6'], 75)) +
    each(11, i => fill(`M${-500 + i * 230} 900L${-130 + i * 230} 0h96L${-404 + i * 230} 900Z`, '#ffffff', i % 2 ? 0.035 : 0.06)) +
    each(20, () => {
      const y = r() < 0.5 ? r(20, 150) : r(670, 880);
      return fill(box(r(1600), y, r(80, 330), r(2, 5), 1.5), '#ffffff', r(0.08, 0.26));
    }),
);

// White, so that whoever shows it gives it a colour.
write('wheel', 400, 400, () => {
  const holes = each(5, i => {
    const a = rad(i * 72);
    return oval(200 + Math.sin(a) * 114, 200 - Math.cos(a) * 114, 50);
  });
  return (
    `<path fill-rule="evenodd" fill="#ffffff" d="${oval(200, 200, 198)}${oval(200, 200, 22)}${holes}"/>` +
    line(oval(200, 200, 184), '#000000', 4, 0.12)
  );
});

// One frame's length of film: six holes above and below.
write('film-holes', 376, 452, () =>
  each(6, i => fill(box(i * 62.667 + 14.3, 13, 34, 30, 8) + box(i * 62.667 + 14.3, 409, 34, 30, 8), '#d9c4ff')),
);

write('holes', 62, 30, () => fill(box(14, 0, 34, 30, 8), '#d9c4ff'));

const ground = (name, colors, rays, rim, width, stars) =>
  write(
    name,
    326,
    336,
    () =>
      clip(
        box(0, 0, 326, 336, 26),
        fill(box(0, 0, 326, 336), lin(colors, 62)) +
          each(12, j => {
            const at = a => `${f(163 + 600 * Math.cos(a))} ${f(190 + 600 * Math.sin(a))}`;
            return fill(`M163 190L${at(rad(j * 30 - 7.5))}L${at(rad(j * 30 + 7.5))}Z`, '#ffffff', rays);
          }) +
          fill(oval(163, 176, rays > 0.2 ? 136 : 120), '#ffffff', rays > 0.2 ? 0.34 : 0.18) +
          fill(oval(163, 334, 190, 44), '#1a1048', 0.34),
      ) +
      line(box(width / 2, width / 2, 326 - width, 336 - width, 26 - width / 2), rim, width) +
      stars.map(([x, y, s]) => fill(spark(163 + x, y, 20 * s), '#ffffff')).join(''),
  );
ground('frame-n', ['#A9A2FF', '#5f4fd0'], 0.1, '#C9C4FF', 3, []);
ground('frame-r', ['#FFE89A', '#F08F4A'], 0.26, '#FFF3C4', 7, [
  [126, 44, 1.1],
  [-128, 280, 0.7],
]);
ground('frame-sr', ['#3ED0FF', '#B58BFF', '#FF60C8'], 0.26, '#ffffff', 7, [
  [128, 36, 1.5],
  [-128, 296, 1.1],
  [120, 250, 0.8],
  [-104, 100, 0.7],
]);

// The frame that stands still, and its light.
write('gate', 480, 620, () => {
  const edge = (o, w, c, a) => line(box(52 - o, 68 - o, 376 + 2 * o, 484 + 2 * o, 46 + o), c, w, a);
  const arrow = 'M212 36h56a6 6 0 0 1 4.5 10l-28 30a6 6 0 0 1-9 0l-28-30a6 6 0 0 1 4.5-10Z';
  return (
    each(7, i => edge(0, 64 - i * 8, '#ff8af2', 0.07)) +
    edge(0, 12, lin(['#8490FE', '#F08BFF', '#FEA687'], 50)) +
    edge(5, 2, '#ffffff', 0.7) +
    fill(arrow, '#ffffff') +
    `<g transform="translate(0 620) scale(1 -1)">${fill(arrow, '#ffffff')}</g>`
  );
});

// A gauge that fills round, its colours baked in; and what is empty of it.
write('gauge', 148, 148, () =>
  each(72, i => {
    const t = i / 71,
      at = (a, R) => `${f(74 + R * Math.sin(rad(a)))} ${f(74 - R * Math.cos(rad(a)))}`,
      a = i * 5 - 0.5,
      b = (i + 1) * 5 + 0.5;
    return fill(
      `M${at(a, 73)}L${at(b, 73)}L${at(b, 61)}L${at(a, 61)}Z`,
      t < 0.5
        ? lib.mix('#FF76ED', '#FEA687', t * 2)
        : t < 0.75
          ? lib.mix('#FEA687', '#F08BFF', t * 4 - 2)
          : lib.mix('#F08BFF', '#8490FE', t * 4 - 3),
    );
  }),
);

// What stands around the camera's button, and signs above small characters.
write('ring', 188, 188, () => line(oval(94, 94, 88.5), '#ffffff', 11));
write(
  'sign-flower',
  100,
  100,
  () =>
    each(6, i => fill(oval(50 + 25 * Math.sin(rad(i * 60)), 50 - 25 * Math.cos(rad(i * 60)), 19), i % 2 ? '#ff8fc9' : '#ffb3dc')) +
    fill(oval(50, 50, 15), '#ffd23e'),
);
write(
  'sign-drop',
  60,
  80,
  () =>
    fill('M30 4C40 26 54 40 54 54A24 24 0 0 1 6 54C6 40 20 26 30 4Z', lin(['#bff1ff', '#38b6ff'], 90)) +
    line('M17 54A13 13 0 0 0 27 66', '#ffffff', 5, 0.8),
);
write('sign-scribble', 110, 100, () =>
  line('M14 60C2 30 46 6 66 24S70 74 46 70 26 34 56 34 92 60 74 82 30 92 22 76 60 44 92 40', '#5b4a8a', 8),
);
write('shadow', 200, 36, () => fill(oval(100, 18, 96, 15), '#12092f', 0.42));
// Light that the running film smears.
write('streaks', 940, 340, () =>
  each(46, () =>
    fill(box(r(0, 640), r(336), r(120, 300), r(1.5, 6), 2), ['#ffffff', '#d9c4ff', '#ff9cf0', '#9fe8ff'][Math.floor(r(4))], r(0.12, 0.55)),
  ),
);

// Who runs by on the film: everybody at ease, and everybody glad.
const still = (name, id, motion) =>
  fs.writeFileSync(
    path.join(app, 'film', `${name}-${id}.svg`),
    `<svg xmlns="http://www.w3.org/2000/svg" width="210" height="250" viewBox="0 0 352 440"><image href="small:${id}_1 ${motion}" width="352" height="440"/></svg>\n`,
  );
const calm = ['Idle_Loop 0.5', 'Talk 0.4', 'Idle_Loop 5', 'Wave 0.5', 'Talk 1.4'];
const lively = ['Laugh 0.3', 'Dance_Loop 0.5', 'Wave 0.8', 'Result_Loop 0.75', 'Dance_Loop 1'];
for (let id = 1; id <= 21; id++) {
  still('calm', id, calm[id % calm.length]);
  still('lively', id, lively[id % lively.length]);
}
