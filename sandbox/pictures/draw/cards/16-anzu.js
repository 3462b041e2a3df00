// You keep the stall, and she asks so nicely: one more for the same price? Behind her a tanuki wants to pay with leaves.
// prettier-ignore
const { sky, lin, radial, glow, each, scatter, figure, tamoto, crowd, stall, fill, line, cut, put, leaf, cloud, oval, box, star, spark, mix, side, P, rimmed, f, text } = require('../kit.js');
exports.title = '縁日の交渉術';
exports.shade = '#3a1020';
const wheel = (x, y, R, c, a) =>
  put(
    each(
      4,
      i =>
        `<g transform="rotate(${i * 90})">${cut(`M0 0C${f(R * 0.1)} ${f(-R * 0.7)} ${f(R * 0.6)} ${f(-R)} ${f(R)} ${f(-R * 0.62)}C${f(R * 0.6)} ${f(-R * 0.5)} ${f(R * 0.3)} ${f(-R * 0.2)} 0 0Z`, i % 2 ? mix(c, '#ffffff', 0.55) : c, { h: 3 })}</g>`,
    ) + fill(oval(0, 0, R * 0.13), '#ffd65c'),
    x,
    y,
    1,
    a,
  );
const pinwheel = (x, y, R, c, a) => line(`M${x} ${y}L${x} ${y + R * 2.6}`, '#fff2dc', 7) + wheel(x, y, R, c, a);
const mask = (x, y, kind) =>
  put(
    kind === 'fox'
      ? cut('M-50 -60L-26 -44C-10 -50 10 -50 26 -44L50 -60C60 -10 40 40 0 58C-40 40 -60 -10 -50 -60Z', '#fffaf0', { h: 5 }) +
          fill('M-44 -48L-30 -38L-40 -20ZM44 -48L30 -38L40 -20Z', '#e03a4a') +
          line('M-32 -6C-24 -16 -14 -12 -10 -4M32 -6C24 -16 14 -12 10 -4', '#2a1433', 5) +
          fill(oval(0, 34, 7, 5), '#2a1433') +
          line('M-46 16L-24 20M46 16L24 20', '#e03a4a', 4)
      : cut(oval(0, 0, 50, 54), kind === 'star' ? '#ffc83c' : '#7ad0e0', { h: 5 }) +
          fill(oval(-18, -8, 8, 10) + oval(18, -8, 8, 10), '#2a1433') +
          line('M-18 18Q0 34 18 18', '#2a1433', 5) +
          fill(oval(-32, 12, 9, 6) + oval(32, 12, 9, 6), '#ff7a8a', 0.7) +
          (kind === 'star' ? cut(star(0, -46, 24), '#ff7a5a', { h: 2 }) : ''),
    x,
    y,
  );
exports.draw = () => {
  let s =
    sky(['#7ac8e0', ['#ffe0a8', 1, 0.34], ['#ffb46a', 1, 0.56], '#f07a5a']) +
    glow(905, 430, 640, '#fffbe0', 0.95) +
    cloud(560, 260, 1.2, '#fff2e0', 4) +
    cloud(1290, 300, 1, '#fff2e0', 4);
  // The lane up to the shrine.
  s +=
    cut('M540 760L590 330L630 330L660 760ZM1150 760L1180 330L1220 330L1270 760Z', '#d8483a', { h: 8 }) +
    cut('M470 300C700 340 1110 340 1340 300L1352 344C1110 380 700 380 458 344Z', '#d8483a', { h: 8 }) +
    fill('M470 296C700 336 1110 336 1340 296L1342 308C1110 348 700 348 468 308Z', '#3a2040') +
    fill(box(560, 430, 690, 30), '#c03a34');
  s +=
    stall(300, 800, 210, 330, ['#3a9a8a', '#fff2d8'], '') +
    stall(1310, 800, 230, 330, ['#e8603e', '#fff2d8'], '') +
    fill(
      P([
        [-10, 790],
        [2110, 790],
        [2110, 1210],
        [-10, 1210],
      ]),
      lin(['#f0b078', '#c8705a']),
    );
  s += crowd(
    [
      [590, 850, 1.2, 1],
      [648, 840, 1.1, 0],
      [1230, 856, 1.25, 2],
    ],
    '#a8484a',
  );
  // The next customer pays with leaves.
  s += put(
    cut('M-60 200C-90 110 -70 20 0 10C70 20 90 110 60 200Z', '#9a6a48', { h: 6, inside: fill(oval(0, 130, 42, 70), '#f0d8b0') }) +
      cut(
        'M-64 -30C-74 -90 -54 -104 -36 -82C-14 -92 14 -92 36 -82C54 -104 74 -90 64 -30C60 20 30 34 0 34C-30 34 -60 20 -64 -30Z',
        '#a87850',
        {
          h: 4,
          inside: fill(oval(0, 8, 36, 26), '#f6e2bc'),
        },
      ) +
      fill('M-54 -26C-50 -46 -14 -44 -12 -26C-16 -8 -46 -8 -54 -26ZM54 -26C50 -46 14 -44 12 -26C16 -8 46 -8 54 -26Z', '#4a2c28') +
      fill(oval(-30, -27, 7, 8) + oval(30, -27, 7, 8), '#ffffff') +
      fill(oval(-28, -27, 4, 5) + oval(32, -27, 4, 5), '#1a0c18') +
      fill(oval(0, 0, 9, 7), '#2a1433') +
      line('M-10 16Q0 22 10 16', '#2a1433', 4) +
      leaf(0, -78, 58, 18, 12, '#5ab84a', 3) +
      line('M50 80C80 60 90 30 92 10', '#9a6a48', 26) +
      leaf(92, 14, 62, 19, -24, '#7ad05a', 3) +
      leaf(96, 14, 66, 19, 6, '#5ab84a', 3) +
      leaf(100, 16, 60, 19, 34, '#8fe06a', 3),
    1400,
    740,
    1.08,
  );
  const apricot = '#f58a4a',
    flower = [
      [-78, 90],
      [70, 60],
      [96, 300],
      [-90, 320],
      [20, 340],
      [-40, 260],
      [84, 190],
    ].map(([x, y], i) => [x, y, i]),
    pattern = () =>
      flower
        .map(
          ([x, y, i]) =>
            fill(star(x, y, 25, 0.78, 5, i * 20), ['#ffffff', '#7a5ad8', '#ff5a7a'][i % 3], 0.9) +
            fill(star(x, y, 12, 0.5, 5, i * 20), ['#7a5ad8', '#ffffff', '#ffe08a'][i % 3]),
        )
        .join('');
  const inside =
    fill(star(0, -10, 30, 0.78), '#ffffff', 0.9) + fill(star(0, -10, 14, 0.5), '#7a5ad8') + fill(star(24, 44, 20, 0.78), '#ff5a7a', 0.9);
  const yukata = { c: apricot, upTo: 0.8, w: [74, 82, 86], under: tamoto(apricot, 116, inside) };
  s += rimmed(['#fff6d0', 0, -4], () =>
    figure('anzu', {
      at: [905, 452],
      k: 1.42,
      roll: 12,
      lean: -4,
      neck: [-6, -10],
      head: { yaw: -0.2, pitch: -0.1, mouth: 'laugh', eyes: 'wink', winks: 'right', brows: 'up' },
      under: line('M60 -110L150 -196', '#ffe08a', 7) + wheel(152, -196, 46, '#ff5a7a', 20),
      wear: ['kimono', { c: apricot, collar: '#fff2dc', under: '#ff8a9a', sash: '#6a48c8', cord: '#ffe08a', pattern: pattern() }],
      left: { to: [-12, 262], elbow: [-204, 300], hand: 'pray', turn: -76, flip: 0, sleeve: yukata, size: 1.08 },
      right: { to: [12, 262], elbow: [204, 300], hand: 'pray', turn: 76, flip: 1, sleeve: yukata, size: 1.08 },
    }),
  );
  // Your side of the stall.
  s +=
    cut(box(-20, 926, 2140, 300), lin(['#c88a52', '#7a4230']), { h: 14 }) +
    fill(box(-20, 926, 2140, 16), '#ffe0a0') +
    each(5, i => line(`M-20 ${980 + i * 46}C600 ${966 + i * 46} 1400 ${994 + i * 46} 2120 ${976 + i * 46}`, '#5a2c28', 3, 0.35));
  const plate = (x, y, n, c) =>
    put(
      cut('M-130 -4C-110 34 110 34 130 -4Z', '#fffaf0', { h: 6 }) +
        each(n, i =>
          cut(
            oval(-84 + i * 42, -18 - (i % 2) * 8, 27),
            radial([['#ffffff', 0.9], [c[i % c.length], 1, 0.5], mix(c[i % c.length], '#8a3a4a', 0.25)]),
            { h: 3 },
          ),
        ),
      x,
      y,
    );
  s +=
    plate(1290, 966, 5, ['#ff9ab0', '#fff6e4', '#a8dc8a']) +
    put(
      cut(
        P([
          [-80, -124],
          [80, -124],
          [80, 40],
          [-80, 40],
        ]),
        '#fffaf0',
        { h: 6 },
      ) +
        text('三本', 0, -30, 40, '#3a1838') +
        text('五百円', 0, 20, 40, '#3a1838') +
        line('M-42 -38L2 -50', '#e03a4a', 8) +
        text('四', -20, -76, 44, '#e03a4a'),
      660,
      982,
      1,
      -5,
    );
  s += put(
    cut('M-46 40C-70 -20 -50 -60 0 -64C50 -60 70 -20 46 40Z', '#ffffff', { h: 5 }) +
      cut('M-48 -70L-50 -116L-24 -102L24 -102L50 -116L48 -70C46 -44 -46 -44 -48 -70Z', '#ffffff', { h: 4 }) +
      line('M-26 -78Q-18 -70 -10 -78M10 -78Q18 -70 26 -78', '#2a1433', 4) +
      fill('M-4 -66L4 -66L0 -61Z', '#ff719c') +
      fill('M-42 -52C-20 -42 20 -42 42 -52L40 -38C20 -30 -20 -30 -40 -38Z', '#e03a4a') +
      fill(oval(0, -34, 10), '#ffd65c') +
      line('M46 -10C70 -40 60 -80 58 -96', '#ffffff', 26) +
      fill(oval(0, 4, 20, 26), '#ffd65c') +
      text('福', 0, 14, 26, '#8a4a1c') +
      line('M-60 -130L-72 -146M-40 -136L-42 -156', '#7ad0f0', 6),
    450,
    976,
    1.12,
  );
  // The roof and what hangs from it.
  s +=
    cut(box(150, -20, 46, 1000), lin(['#a8643a', '#7a4230'], 0), { h: 12 }) +
    cut(box(1720, -20, 46, 1000), lin(['#a8643a', '#7a4230'], 0), { h: 12 }) +
    cut(box(-20, -20, 2140, 84), '#7a3428', { h: 12 });
  s +=
    each(14, i => {
      const x = -20 + i * 154;
      return i > 4 && i < 9
        ? cut(`M${x} 60L${x + 150} 60L${x + 150} 130Q${x + 75} 150 ${x} 130Z`, i % 2 ? '#fff2dc' : '#e8503e', { h: 6 })
        : cut(`M${x} 60L${x + 150} 60L${x + 148} 284Q${x + 75} 306 ${x + 4} 284Z`, i % 2 ? '#fff2dc' : '#e8503e', { h: 7 });
    }) + [...'だんご'].map((c, i) => text(c, 363 + i * 154, 250, 92, i % 2 ? '#e8503e' : '#fff2dc')).join('');
  s +=
    mask(290, 390, 'fox') +
    mask(396, 478, 'star') +
    mask(290, 590, 'blue') +
    pinwheel(1600, 400, 62, '#ff5a7a', 12) +
    pinwheel(1500, 500, 52, '#4ab8e0', 40) +
    pinwheel(1670, 590, 50, '#ffb02e', 64);
  return (
    s +
    scatter(
      20,
      [300, 300, 1400, 560],
      [
        [905, 440, 240, 260],
        [905, 800, 420, 220],
        [1400, 740, 150, 200],
      ],
      (x, y, i) => fill(spark(x, y, 8 + (i % 4) * 4), '#fffbe0', 0.95),
      91,
    )
  );
};
