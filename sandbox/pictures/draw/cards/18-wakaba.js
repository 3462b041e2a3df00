// Exercises at sunrise, and the sprouts join in. One of them is still asleep.
// prettier-ignore
const { sky, lin, glow, rays, each, scatter, figure, leaf, ground, cloud, fill, line, cut, put, oval, box, star, spark, mix, half, S, rimmed, rs, text, bend } = require('../kit.js');
exports.title = '芽吹きの朝練習';
exports.shade = '#0a3a34';
/// A sprout with a face; bend it like him.
const sprout = (x, y, k, a, c, o = {}) =>
  put(
    cut('M-64 -70L64 -70L48 30L-48 30Z', lin([mix(c, '#ffffff', 0.3), mix(c, '#7a2a2a', 0.15)]), { h: 7 }) +
      cut(box(-72, -90, 144, 28, 8), mix(c, '#ffffff', 0.2), { h: 4 }) +
      fill(oval(0, -82, 58, 9), '#6a4030') +
      (o.asleep
        ? line('M0 -84C0 -110 6 -118 20 -124', '#7ad05a', 12) +
          leaf(20, -124, 56, 18, 96, '#9ae86a', 3) +
          leaf(16, -126, 50, 16, 60, '#7ad05a', 3) +
          text('z', 74, -150, 36, '#ffffff') +
          text('z', 104, -180, 48, '#ffffff')
        : `<g transform="rotate(${a} 0 -84)">` +
          line('M0 -84L0 -170', '#7ad05a', 14) +
          leaf(0, -162, 84, 25, -54, '#9ae86a', 4) +
          leaf(0, -162, 84, 25, 54, '#7ad05a', 4) +
          '</g>') +
      (o.asleep
        ? line('M-28 -26Q-20 -18 -12 -26M12 -26Q20 -18 28 -26', '#3a1c28', 5)
        : fill(oval(-20, -28, 6, 8) + oval(20, -28, 6, 8), '#3a1c28')) +
      line('M-9 -12Q0 -3 9 -12', '#3a1c28', 5) +
      fill(oval(-36, -14, 8, 5) + oval(36, -14, 8, 5), '#ff5a6a', 0.5),
    x,
    y,
    k,
  );
exports.draw = () => {
  let s =
    sky(['#6ad0c8', ['#b8f0d0', 1, 0.36], ['#fff8c8', 1, 0.6], '#ffe08a']) +
    rays(905, 470, 1500, 28, '#ffffff', 0.26, 3) +
    glow(905, 470, 700, '#fffde0', 0.95) +
    cloud(905, 480, 3.1, '#ffffff', 4);
  s +=
    cloud(420, 240, 1.2, '#ffffff', 5) +
    cloud(1480, 210, 1.5, '#ffffff', 5) +
    cloud(1790, 400, 0.9, '#ffffff', 4) +
    cloud(170, 430, 0.9, '#ffffff', 4);
  rs(5);
  s += each(20, i => {
    const x = -30 + i * 108,
      h = 90 + ((i * 53) % 130),
      c = mix('#8adcc8', '#5ab8b0', (i % 4) / 4);
    return (
      fill(box(x, 780 - h, 98, h + 60, 6), c) +
      each(3, j => fill(box(x + 14 + j * 26, 800 - h, 16, 22, 3) + box(x + 14 + j * 26, 840 - h, 16, 22, 3), '#ffffff', 0.55))
    );
  });
  // The garden on the roof: a glass house, rows of green, a sheet on the line.
  s +=
    cut(
      'M1360 800L1360 500L1580 380L1800 500L1800 800Z',
      lin([
        ['#ffffff', 0.75],
        ['#c8f8e8', 0.62],
      ]),
      { h: 6 },
    ) +
    line(
      'M1360 800L1360 500L1580 380L1800 500L1800 800M1360 500L1800 500M1470 800L1470 440M1580 800L1580 380M1690 800L1690 440M1360 640L1800 640',
      '#ffffff',
      10,
    ) +
    [1400, 1500, 1610, 1720]
      .map((x, i) => each(5, j => leaf(x + 20, 800, 90 + (j % 3) * 30, 22, -50 + j * 25, ['#5ac878', '#8ae07a'][(i + j) % 2], 3)))
      .join('');
  s +=
    line('M-20 474L620 514', '#5a8a80', 4) +
    [
      [310, '#ffffff', '朝'],
      [414, '#ffe08a', '練'],
      [518, '#ffffff', '中'],
    ]
      .map(([x, c, t], i) =>
        put(
          cut('M-62 0L62 0C58 60 66 110 60 150L-60 150C-66 110 -58 60 -62 0Z', c, { h: 5 }) + text(t, 0, 106, 84, '#3aa078'),
          x,
          474 + x * 0.063,
          0.76,
          2 + i,
        ),
      )
      .join('');
  s +=
    ground(
      [
        [-20, 800],
        [500, 782],
        [1300, 790],
        [2120, 776],
      ],
      lin(['#9ae08a', '#4ab07a']),
      { h: 10 },
    ) +
    each(3, j =>
      each(22, i =>
        leaf(
          -10 + i * 100 + j * 40,
          850 + j * 46,
          34 + j * 8,
          12 + j * 2,
          (i + j) % 2 ? -26 : 26,
          ['#5ac86a', '#c8f08a', '#7ad86a'][(i + j) % 3],
          2,
        ),
      ),
    );
  const mint = '#3fbf88',
    stripe = g => fill(half('M-150 10L-126 10L-110 660L-150 660Z', g), '#ffffff', 0.0),
    band = { c: mint, w: [74, 66, 52], cuff: '#ffffff', cuffLong: 14 };
  const towel = () =>
    cut(
      'M-56 -10C-76 30 -74 110 -66 190L-30 192C-34 110 -34 40 -20 10C-34 4 -48 0 -56 -10ZM56 -10C76 30 74 90 70 150L34 154C34 100 34 40 20 10C34 4 48 0 56 -10Z',
      lin(['#ffffff', '#e0f4ec']),
      { h: 5 },
    ) +
    line('M-68 160L-32 164M70 124L35 128', '#ffb02e', 8) +
    line('M-12 20C-6 80 6 100 16 130', '#ff6a4a', 5) +
    cut(oval(18, 144, 17, 15), '#ffc83c', { h: 3 }) +
    fill(box(20, 128, 30, 12, 4), '#ffc83c');
  s += rimmed(['#ffffff', 0, -4], () =>
    figure('wakaba', {
      at: [905, 452],
      k: 1.32,
      roll: -15,
      lean: 17,
      bend: -0.5,
      neck: [8, -4],
      head: { yaw: -0.25, pitch: 0.1, mouth: 'laugh', eyes: 'open', brows: 'up' },
      wear: ['jacket', { c: mint, shirt: '#ffffff', lapel: '#ffffff', collar: 'stand', buttons: '#ffffff' }],
      cape: towel,
      left: { to: [-196, 392], elbow: [-262, 262], hand: 'cccc none', turn: -30, flip: 1, sleeve: band },
      right: { to: [70, -178], elbow: [206, -40], hand: 'uuuu rest', turn: -44, flip: 1, sleeve: band },
    }),
  );
  // A can that rains a rainbow.
  const arc = (R, c) =>
    line(
      S(
        Array.from({ length: 9 }, (_, i) => {
          const a = Math.PI * (1.08 + i * 0.105);
          return [1490 + Math.cos(a) * R, 960 + Math.sin(a) * R * 0.9];
        }),
      ),
      c,
      13,
      0.62,
    );
  s += ['#ff8a8a', '#ffc86a', '#fff08a', '#8ae8a0', '#8ac8ff', '#c8a0ff'].map((c, i) => arc(236 - i * 13, c)).join('');
  s += put(
    cut('M-70 -60L70 -60L80 70L-80 70Z', lin(['#ff8a6a', '#d8483e']), { h: 8 }) +
      line('M-60 -50C-40 -130 60 -130 64 -40', '#ff9a7a', 15) +
      cut('M-70 40L-170 -50L-150 -66L-64 -4Z', '#e8604a', { h: 5 }) +
      cut('M-186 -36L-146 -86L-134 -76L-172 -28Z', '#ffb49a', { h: 3 }) +
      fill(star(0, 6, 30), '#ffe08a'),
    1700,
    924,
    1,
  );
  // The class.
  s +=
    cut(box(-20, 1000, 2140, 230), lin(['#e8a86a', '#a8644a']), { h: 12 }) +
    fill(box(-20, 1000, 2140, 14), '#ffe0a8') +
    line('M-20 1090L2120 1090', '#7a3c34', 4, 0.4);
  s +=
    sprout(360, 1000, 1, -24, '#ff9a7a') +
    sprout(560, 1006, 0.86, -24, '#ffd06a') +
    sprout(1210, 1006, 0.9, -24, '#8ac8f0') +
    sprout(1390, 1000, 1, 0, '#ff9ab8', { asleep: 1 }) +
    sprout(170, 1006, 0.9, -24, '#8ad8b0') +
    sprout(1900, 1004, 0.95, -24, '#ffd06a');
  return (
    s +
    scatter(
      36,
      [260, 160, 1560, 780],
      [[905, 440, 240, 260]],
      (x, y, i) =>
        i % 2
          ? leaf(x, y, 24 + (i % 4) * 5, 8, i * 47, ['#9ae86a', '#5ac878'][(i % 4) >> 1], 2)
          : fill(spark(x, y, 9 + (i % 5) * 3), '#ffffff', 0.95),
      101,
    )
  );
};
