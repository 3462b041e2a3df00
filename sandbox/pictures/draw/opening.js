// node draw/opening.js: who appears in the opening two by two, and what they do there, 1280 x 720; it ships with the app
// (content/movies).
const fs = require('fs');
const path = require('path');
const { dressed, page } = require('./outfits.js');
const thing = require('./thing.js');
const {
  P,
  box,
  clip,
  cut,
  dashed,
  each,
  fade,
  fill,
  glow,
  lin,
  line,
  mix,
  rays,
  oval,
  place,
  put,
  rimmed,
  silhouette,
  spark,
  star,
  who,
} = require('./kit.js');

/// A raised hand beside the face: on the left for the first of two, on the right for the second.
const raise = (side, hand, turn = 8) => ({ to: [side * 190, 110], elbow: [side * 226, 306], hand, turn: side * turn });
/// Holds a thing out to who watches, so the hand is nearer and larger than the face. The thing is drawn with its page.
const give = (side, hand, thing, more, where = 'holds') => ({
  to: [side * 244, 150],
  elbow: [side * 226, 350],
  hand,
  turn: side * 6,
  size: 1.3,
  upright: 1,
  get [where]() {
    return thing();
  },
  ...more,
});
const letters = (t, x, y, size, c) =>
  `<text x="${x}" y="${y}" font-family="Inter" font-weight="900" font-size="${size}" text-anchor="middle" fill="${c}">${t}</text>`;

const ink = '#2a1458';
const stick = (to, c = '#c88a52') => line(`M0 26L0 ${to}`, ink, 17) + line(`M0 26L0 ${to}`, c, 10);
/// She holds it out to whoever watches.
const ticket = () =>
  `<g transform="translate(26 -100) rotate(-12) scale(0.56)">${
    cut(
      'M-150 -66L150 -66L150 -20A20 20 0 0 0 150 20L150 66L-150 66L-150 20A20 20 0 0 0 -150 -20Z',
      lin(['#fff6c0', '#ffc83c', '#f29a2b'], 60),
      { h: 8 },
    ) +
    line('M-128 -48L76 -48L76 48L-128 48Z', '#a8521c', 4, 0.7) +
    dashed('M100 -60L100 60', '#a8521c', 5, '9 9') +
    fill(star(124, 0, 15), '#a8521c') +
    letters('K7N', -26, 14, 62, '#8a1430')
  }</g>`;
/// It turns on the tip of his finger.
const reel = () =>
  `<g transform="translate(8 -186) scale(0.68 0.64)">${
    cut(oval(0, 0, 104), lin(['#f4f0ff', '#a89ae0'], 50), { h: 8 }) +
    line(oval(0, 0, 92), '#5a48bf', 5, 0.6) +
    each(5, i => fill(oval(Math.cos(i * 1.2566 + 0.3) * 56, Math.sin(i * 1.2566 + 0.3) * 56, 25), '#1c3a34')) +
    fill(oval(0, 0, 15), '#1c3a34') +
    line('M-128 -44A136 136 0 0 1 -70 -116M128 44A136 136 0 0 1 70 116', '#ffffff', 9)
  }</g>`;
const apple = () =>
  stick(-60) +
  cut(oval(0, -112, 58), lin(['#ff6a5a', '#c2204c'], 40), { h: 6 }) +
  line('M-30 -132Q-18 -152 4 -154', '#ffffff', 11, 0.9) +
  fill(star(22, -92, 13), '#ffe08a');
const mic = () =>
  stick(-56, '#4a3a8a') +
  cut(oval(0, -92, 42, 48), lin(['#ffffff', '#b8a8f0'], 40), { h: 6 }) +
  each(3, i => line(`M-38 ${-112 + i * 20}L38 ${-112 + i * 20}`, '#7a68c8', 5, 0.6)) +
  cut(box(-34, -62, 68, 16, 8), '#33ffcc', { h: 3 });
/// He holds it by its lower edge: fingers behind, the thumb before.
const clapper = () =>
  `<g transform="translate(24 -44) rotate(-8) scale(0.64)">${
    cut(box(-118, -152, 236, 150, 14), '#2a2450', { h: 8 }) +
    line('M-98 -92L98 -92M-20 -92L-20 -142', '#8f90c8', 4) +
    fill(star(40, -48, 30), '#ffc83c') +
    letters('7', 84, -104, 44, '#ffffff') +
    clap(-118, -186, 0) +
    clap(-118, -222, 20)
  }</g>`;
const clap = (x, y, a) =>
  `<g transform="rotate(${a} ${x + 236} ${y + 30})">${
    cut(box(x, y, 236, 34, 8), '#ffffff', { h: 5 }) + each(5, i => fill(`M${x + 14 + i * 46} ${y}h22l-16 34h-20Z`, ink))
  }</g>`;
/// It hangs from his fist, before the arm.
const lamp = () =>
  `<g transform="rotate(-8)">` +
  line('M-34 -34C-44 0 -46 30 -42 74M34 -34C44 0 46 30 42 74', '#22307a', 9) +
  cut('M-62 84L0 36L62 84Z', lin(['#5a78ff', '#22307a']), { h: 5 }) +
  cut(box(-46, 82, 92, 108, 12), lin(['#fffbe0', '#ffc83c']), { h: 5 }) +
  line('M0 84L0 188M-44 136L44 136', '#3a4fd8', 6) +
  cut(box(-58, 186, 116, 24, 8), '#3a4fd8', { h: 4 }) +
  '</g>';
const pinwheel = () =>
  stick(-104) +
  each(
    4,
    i =>
      `<g transform="translate(0 -110) rotate(${i * 90 + 12})">${cut('M0 0L0 -88C44 -88 64 -52 42 -30Z', ['#ff8ab8', '#ffe08a', '#8affea', '#ffffff'][i], { h: 4 })}</g>`,
  ) +
  fill(oval(0, -110, 12), ink);
const fan = () =>
  `<g transform="translate(0 6)">${
    cut('M0 0L-118 -92A150 150 0 0 1 118 -92Z', lin(['#ff7a5a', '#ffe08a']), { h: 7 }) +
    each(7, i => line(`M0 0L${-112 + i * 37.4} ${-96 - Math.sin((Math.PI * i) / 6) * 52}`, '#ffffff', 4, 0.8)) +
    fill(oval(0, -96, 27), '#ffffff')
  }</g>`;

// Name, card, where they are at home, how near they come, and what they do; the second stands on the right.
// prettier-ignore
const shots = [
  [
    ['akane', 1, 'premiere-evening', [440, 350, 1.3], { left: give(-1, 'grip', ticket), spin: -6, roll: -6, head: { yaw: -0.15, mouth: 'laugh', brows: 'up', over: '' } }],
    ['midori', 2, 'projection-night', [880, 330, 1.1], { right: give(1, 'uccc in', reel, { to: [200, 130], turn: 26 }), spin: 5, roll: 5, head: { yaw: 0.35, mouth: 'grin', brows: 'up', gaze: [0.7, -0.6] } }],
  ],
  [
    ['kohaku', 3, 'street-night', [390, 340, 1.12], { left: give(-1, 'grip', apple), spin: -6, roll: 9, head: { yaw: -0.35, mouth: 'open', brows: 'up', gaze: [-0.6, -0.2] } }],
    ['momoka', 4, 'rooftop-night', [850, 350, 1.3], { right: give(1, 'uuuu out', () => '', { to: [262, 90] }), left: give(-1, 'grip', mic, { to: [-70, 218], elbow: [-226, 340], turn: -30, size: 1.1, handLast: 1 }), spin: 6, roll: -8, head: { yaw: -0.3, eyes: 'wink', mouth: 'sing', brows: 'up' } }],
  ],
  [
    ['haruto', 13, 'wings-night', [440, 350, 1.26], { left: give(-1, 'grip', clapper), spin: -6, roll: -4, head: { yaw: 0.2, mouth: 'laugh', brows: 'firm' } }],
    ['kanata', 20, 'platform-night', [880, 340, 1.12], { right: give(1, 'grip', lamp, { to: [236, -30], elbow: [250, 170], size: 1.15, turn: 0, handLast: 1 }, 'over'), spin: 5, roll: 4, head: { yaw: 0.3, mouth: 'smile', gaze: [0.5, 0] } }],
  ],
  [
    ['rinne', 19, 'amusement-night', [390, 340, 1.12], { left: give(-1, 'grip', pinwheel), spin: -6, roll: -4, head: { yaw: -0.3, mouth: 'o', brows: 'up', gaze: [-0.6, -0.3] } }],
    ['anzu', 16, 'street-evening', [850, 350, 1.28], { right: give(1, 'grip', fan, { turn: 10 }), spin: 7, roll: 6, head: { yaw: -0.3, mouth: 'grin', eyes: 'wink', brows: 'firm' } }],
  ],
];
const word = (name, x, y, anchor) =>
  ['stroke="#14102e" stroke-width="18" stroke-linejoin="round"', '']
    .map(
      edge =>
        `<text x="${x}" y="${y}" font-family="Inter" font-weight="900" font-style="italic" font-size="104" text-anchor="${anchor}" fill="#ffffff" ${edge}>${name.toUpperCase()}</text>`,
    )
    .join('');
/// Cut out with a white edge all round.
const sticker = (draw, id = 'whole') =>
  `<defs><g id="${id}">${silhouette(draw)}</g></defs>` +
  `<g color="#ffffff">${each(12, i => `<use href="#${id}" x="${Math.cos(i * 0.5236) * 7}" y="${Math.sin(i * 0.5236) * 7}"/>`)}</g>` +
  rimmed(null, draw);
const save = (name, paint) =>
  fs.writeFileSync(
    path.join(__dirname, `../../../content/movies/opening-${name}.svg`),
    page(paint, { shade: '#14102e', size: [1280, 720] }),
  );

// Two places side by side, in the colours of who comes there; each of the two enters from the side, over the edge between them.
shots.forEach((pair, i) => {
  const half = j => P(j ? [[720, -10], [1290, -10], [1290, 730], [560, 730]] : [[-10, -10], [720, -10], [560, 730], [-10, 730]]); // prettier-ignore
  save(
    `places-${i + 1}`,
    () =>
      pair
        .map(([name, , home], j) => {
          const { theme } = who(name);
          const x = j ? 940 : 340;
          return clip(
            half(j),
            put(place(home), x - 1050 * 0.62, -20, 0.62) +
              fill(half(j), lin([mix(theme, '#ffffff', 0.1), mix(theme, '#5a1ac0', 0.5)], j ? 110 : 70), 0.6) +
              rays(x, 320, 900, 14, '#ffffff', 0.16, i * 7 + j * 12, 0.4) +
              glow(x, 320, 440, '#fff6e0', 0.75),
          );
        })
        .join('') + line('M720 -10L560 730', '#ffffff', 12),
  );
  pair.forEach(([name, card, , [x, y, k], pose], j) =>
    save(name, () => sticker(() => dressed(card, { at: [x, y], k, ...pose })) + word(name, j ? 1210 : 70, 672, j ? 'end' : 'start')),
  );
});

// All of them again and one more, for the game's name.
// prettier-ignore
const group = [
  [13, 286, 122, 0.6, { left: { ...raise(-1, 'uuuu out'), to: [-206, 0] }, roll: -6, head: { yaw: 0.2, mouth: 'laugh', brows: 'up' } }],
  [20, 994, 122, 0.6, { right: { ...raise(1, 'uuuu out'), to: [206, 0] }, roll: 6, head: { yaw: -0.2, mouth: 'smile' } }],
  [19, 506, 98, 0.6, { roll: -4, head: { yaw: 0.1, mouth: 'open', brows: 'up' } }],
  [16, 774, 98, 0.6, { roll: 5, head: { yaw: -0.1, mouth: 'grin', eyes: 'wink' } }],
  [8, 196, 344, 0.78, { left: raise(-1, 'cccc in'), roll: -6, spin: -5, head: { yaw: 0.25, mouth: 'laugh', brows: 'up' } }],
  [2, 1084, 344, 0.78, { right: raise(1, 'uccc in', -10), roll: 5, spin: 5, head: { yaw: -0.25, mouth: 'grin' } }],
  [3, 392, 340, 0.86, { roll: 5, head: { yaw: 0.15, mouth: 'laugh', eyes: 'happy' } }],
  [4, 888, 340, 0.86, { roll: -5, head: { yaw: -0.2, mouth: 'laugh', eyes: 'wink', brows: 'up' } }],
  [1, 640, 312, 1, { roll: -4, head: { yaw: 0.1, mouth: 'laugh', brows: 'up', over: '' } }],
];
const all = () =>
  rays(640, 260, 1000, 20, '#fff0d8', 0.22, 4, 0.45) +
  glow(640, 280, 620, '#fff0d8', 0.8) +
  group.map(([card, x, y, k, pose], i) => sticker(() => dressed(card, { at: [x, y], k, ...pose }), `whole${i}`)).join('') +
  fill(box(0, 380, 1280, 340), lin([...fade('#14102e', 0, 0), ['#14102e', 0.8, 0.7], ['#14102e', 0.94]]));
save('all', all);

// The puzzle with all dancing before it, and the moment in which a row of hearts bursts.
const actors = [
  [13, 'Result_Loop 0.75'],
  [4, 'Dance_Loop 0.5'],
  [1, 'Wave 0.5'],
  [19, 'Dance_Loop 1'],
  [3, 'Laugh 0.3'],
  [20, 'Wave 0.9'],
];
const actor = (id, pose, x, y, k, jump = 0) =>
  fill(oval(x, y - 2, (88 - jump * 0.4) * k, 14 * k), '#0c0730', 0.45) +
  put(`<image href="small:${id}_1 ${pose}" x="-176" y="-182" width="352" height="440"/>`, x, y - jump - 258 * k, k);
const play = isBurst => () => {
  const cell = (i, j) => {
    const [x, y] = [i * 132 - 60, j * 132 - 40];
    const isHeart = j === 1 && i > 2 && i < 8;
    const piece = thing(`piece_icon_${isHeart ? 2 : ((i * 5 + j * 3) % 6) + 1}`, 114);
    const burst = () =>
      glow(x, y, 130, '#ffffff', 0.9) +
      each(7, k => fill(spark(x + Math.cos(k * 0.9) * 74, y + Math.sin(k * 0.9) * 74, 9 + (k % 3) * 7), '#ffffff')) +
      fill(star(x, y, 62), '#ffc83c') +
      fill(star(x, y, 42), '#fffbe0');
    return fill(box(x - 60, y - 60, 120, 120, 20), '#ffffff', 0.08) + (isHeart && isBurst ? burst() : put(piece, x, y));
  };
  return (
    fill(box(0, 0, 1280, 720), lin(['#1b1250', '#4a2a9a', '#b04ac0'], 70)) +
    `<g transform="rotate(-7 640 300)">${each(12, i => each(5, j => cell(i, j)))}` +
    glow(660, 100, isBurst ? 760 : 420, '#fff6c8', 0.7, isBurst ? 200 : 90) +
    '</g>' +
    fill(box(0, 430, 1280, 290), lin([...fade('#14102e', 0, 0), ['#14102e', 0.7, 0.5], ['#14102e', 0.9]])) +
    cut('M-20 668C400 640 880 640 1300 668L1300 740L-20 740Z', lin(['#7d5cf0', '#3a2488']), { h: 8 }) +
    actors.map(([id, pose], i) => actor(id, pose, 120 + i * 208, 690, 0.86, isBurst ? 30 + (i % 2) * 46 : 0)).join('')
  );
};
for (const [name, isBurst] of [
  ['play', false],
  ['burst', true],
]) {
  thing.start();
  save(name, play(isBurst));
}

// The small ones act on a strip of film.
const takes = [
  ['amusement-night', [[19, 'Wave 0.5'], [4, 'Laugh 0.3']]],
  ['street-evening', [[1, 'Result_Loop 0.75'], [13, 'Dance_Loop 0.5']]],
  ['rooftop-night', [[3, 'Dance_Loop 1'], [20, 'Wave 0.9']]],
]; // prettier-ignore
save(
  'film',
  () =>
    fill(box(0, 0, 1280, 720), lin(['#ff8bf4', '#6f59f0', '#1b1250'], 60)) +
    rays(640, 360, 1000, 18, '#ffffff', 0.18, 4, 0.4) +
    `<g transform="rotate(-8 640 360)">${
      cut(box(-140, 90, 1560, 540), '#14102e', { h: 12 }) +
      each(22, i => fill(box(-120 + i * 72, 106, 40, 34, 8), '#d5d5ff') + fill(box(-120 + i * 72, 580, 40, 34, 8), '#d5d5ff')) +
      takes
        .map(([home, cast], i) => {
          const frame = box(i * 500 - 100, 156, 480, 408, 16);
          return clip(
            frame,
            put(place(home), i * 500 + 140 - 1050 * 0.46, 60, 0.46) +
              cast.map(([id, pose], j) => actor(id, pose, i * 500 + 40 + j * 200, 540, 0.86)).join(''),
          );
        })
        .join('')
    }</g>`,
);
