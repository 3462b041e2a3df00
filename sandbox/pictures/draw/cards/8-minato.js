// A paper boat leaves his hand for the lighthouse, as many did before. A whale looks on; one boat has a passenger.
// prettier-ignore
const { fade, sky, stars, glow, ground, boat, glints, sparks, scatter, figure, star, spark, fill, line, cut, put, lin, oval, box, each, P, rimmed, text, hand, bare, who } = require('../kit.js');
exports.title = '灯台と紙の船';
exports.shade = '#04203a';
exports.draw = () => {
  let s =
    sky(['#0e2a5c', ['#1f6a8e', 1, 0.28], ['#7cc8c0', 1, 0.42], ['#ffd9a8', 1, 0.5], '#ffb98a']) +
    stars(90, 330) +
    sparks([
      [300, 210, 14],
      [1200, 190, 11],
      [640, 250, 9],
    ]);
  // The lighthouse turns its light over the bay.
  const L = [1500, 214];
  s +=
    fill(P([L, [-40, 180], [-40, 640]]), lin(fade('#fff3c0', 0.2, 0.85), 0)) +
    fill(P([L, [-40, 290], [-40, 520]]), lin(fade('#fffbe6', 0.2, 0.8), 0)) +
    fill(P([L, [2140, 90], [2140, 230]]), lin(fade('#fff3c0', 0.8, 0.2), 0));
  s += glow(905, 420, 420, '#fff6d6', 0.6);
  s +=
    ground(
      [
        [-20, 566],
        [200, 548],
        [420, 560],
        [600, 570],
      ],
      '#3f8f9e',
      { to: 600, h: 0 },
    ) +
    ground(
      [
        [1240, 590],
        [1340, 540],
        [1480, 506],
        [1640, 520],
        [1800, 560],
        [2120, 548],
      ],
      lin(['#2f6f86', '#1c4a66']),
      { to: 640, h: 4 },
    );
  s +=
    cut('M1446 520L1466 262L1534 262L1554 520Z', lin(['#fffaf0', ['#ffe6d0', 1, 0.5], '#b98ab0'], 0), {
      h: 6,
      inside:
        [
          [300, 54],
          [404, 54],
        ]
          .map(([y, h]) => fill(box(1430, y, 140, h), '#e0564a'))
          .join('') + fill(box(1506, 250, 60, 280), '#5a3a7a', 0.22),
    }) +
    cut(box(1450, 250, 100, 16, 4), '#2a4a6a', { h: 3 }) +
    fill(box(1472, 192, 56, 58), '#fffbe0') +
    glow(1500, 220, 190, '#fff3b0', 1) +
    cut('M1460 194L1500 150L1540 194Z', '#e0564a', { h: 3 }) +
    line('M1486 192L1486 250M1514 192L1514 250', '#2a4a6a', 4) +
    fill('M1488 520L1488 486C1488 470 1512 470 1512 486L1512 520Z', '#7a3a4a');
  s += each(
    3,
    i =>
      fill(box(1612 + i * 62, 500 - (i % 2) * 12, 44, 46), ['#ffe0c0', '#f6c8b0', '#ffeed8'][i]) +
      fill(
        P([
          [1604 + i * 62, 502 - (i % 2) * 12],
          [1634 + i * 62, 470 - (i % 2) * 12],
          [1664 + i * 62, 502 - (i % 2) * 12],
        ]),
        '#c85a4a',
      ) +
      fill(box(1626 + i * 62, 514 - (i % 2) * 12, 14, 14), '#ffd05a'),
  );
  // The sea, cut in layers.
  s += fill(box(-10, 590, 2120, 620), lin(['#ffc79a', ['#5fb8b4', 1, 0.18], ['#1f7f98', 1, 0.5], '#0e3f6a']));
  const wave = (y, a, n, c, o) =>
    ground(
      Array.from({ length: n * 2 + 1 }, (_, i) => [-20 + (i * 2140) / n / 2, y + (i % 2 ? -a : a)]),
      c,
      o,
    );
  s += put(
    cut('M0 40C-10 0 -16 -30 -70 -64C-40 -84 -10 -70 0 -44C10 -70 40 -84 70 -64C16 -30 10 0 0 40Z', lin(['#2a6a8e', '#0f3a5e']), { h: 4 }) +
      line('M-60 44C-30 30 30 30 60 44', '#ffffff', 5, 0.7),
    430,
    640,
    1.15,
    -8,
  );
  s +=
    glints(46, [1300, 610, 420, 300], '#fff6d0', 4) +
    glints(50, [200, 610, 1700, 380], '#d8fff4', 7, 0.45) +
    wave(
      716,
      7,
      9,
      lin([
        ['#3aa0ae', 0.9],
        ['#1c7896', 0.9],
      ]),
      { h: 5 },
    );
  s += boat(1420, 652, 0.3) + boat(1340, 690, 0.4) + boat(1452, 736, 0.52) + boat(1610, 700, 0.36) + boat(1262, 722, 0.44);
  s +=
    wave(
      812,
      10,
      7,
      lin([
        ['#2a8aa4', 0.94],
        ['#156488', 0.95],
      ]),
      { h: 6 },
    ) +
    boat(1560, 828, 0.82, '#fff2f0', { a: -4 }) +
    put(
      fill(oval(0, -10, 11, 12) + 'M-10 -16L-12 -30L-3 -21L3 -21L12 -30L10 -16Z', '#2a1f3f') +
        fill(oval(-4, -12, 1.8) + oval(4, -12, 1.8), '#ffe08a'),
      1590,
      806,
      1.1,
    );
  s += wave(922, 12, 6, lin(['#1f7898', '#0f4a76']), { h: 7 }) + glints(30, [200, 930, 1700, 240], '#bff6ee', 12, 0.6);
  s += rimmed(['#fff0c0', 3, -2], () =>
    figure('minato', {
      at: [905, 428],
      k: 1.2,
      roll: 6,
      neck: [-4, -4],
      head: { yaw: 0.42, pitch: -0.25, mouth: 'smile', gaze: [0.5, 0.35] },
      wear: ['knit', { c: '#f8f6ff', stripe: '#3a9ab8', low: 1 }],
      scarf: () =>
        cut('M-46 -14C-80 20 -60 44 0 76C60 44 80 20 46 -14C40 30 -40 30 -46 -14Z', lin(['#ffd65c', '#f09a3a']), { h: 4 }) +
        cut('M-8 66L-34 140L-10 132L2 84L20 128L40 122L12 66Z', '#f0a844', { h: 3 }) +
        fill(oval(0, 72, 14, 12), '#ffe08a'),
      left: {
        to: [-196, 372],
        elbow: [-206, 236],
        hand: 'hhhh rest',
        turn: 8,
        sleeve: { c: '#f8f6ff', upTo: 0.58, cuff: '#3a9ab8', cuffLong: 10 },
      },
      right: {
        to: [306, 352],
        elbow: [206, 236],
        hand: 'uuuu rest',
        turn: -34,
        sleeve: { c: '#f8f6ff', upTo: 0.58, cuff: '#3a9ab8', cuffLong: 10 },
      },
    }),
  );
  // His own boat hides the rest of him.
  const hull = 'M430 872C620 926 1080 926 1290 850C1290 950 1250 1050 1196 1110C1000 1150 720 1150 566 1110C500 1050 440 960 430 872Z';
  const boatSide =
    cut(hull, lin(['#fff2dc', ['#e8b488', 1, 0.5], '#8a5a6a']), {
      h: 9,
      inside:
        [930, 984, 1038].map(y => line(`M400 ${y - 34}C640 ${y + 30} 1060 ${y + 30} 1310 ${y - 56}`, '#a8685a', 4, 0.6)).join('') +
        fill('M400 1040C640 1100 1060 1100 1310 1030L1310 1200L400 1200Z', '#2a8aa4', 0.5),
    }) +
    line('M430 872C620 926 1080 926 1290 850', '#e0564a', 22) +
    line('M430 866C620 920 1080 920 1290 844', '#ffb09a', 5, 0.8) +
    text('みなと丸', 1120, 992, 42, '#7a3a4a', { space: 6 });
  s +=
    boatSide +
    put(hand(bare(who('minato')), 'hhhh rest'), 668, 862, 1.3, 176) +
    ground(
      Array.from({ length: 9 }, (_, i) => [-20 + i * 268, 1086 + (i % 2 ? -9 : 9)]),
      lin(['#2488a4', '#0f4a76']),
      { h: 4 },
    ) +
    line('M560 1084C700 1062 1060 1062 1210 1082', '#e0fff8', 6, 0.8);
  s +=
    boat(1366, 960, 1.32, '#fffaf0', { a: 5, mark: fill(star(-24, 0, 12), '#3a9ab8') + line('M0 -4L34 -9M2 6L26 3', '#3a9ab8', 4, 0.8) }) +
    line('M1230 992C1300 1010 1430 1010 1500 990', '#e0fff8', 5, 0.7);
  return (
    s + scatter(24, [260, 620, 1580, 420], [[905, 800, 300, 300]], (x, y, i) => fill(spark(x, y, 7 + (i % 4) * 4), '#fff8dc', 0.85), 6)
  );
};
