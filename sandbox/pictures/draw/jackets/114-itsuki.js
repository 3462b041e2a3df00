// The largest tree has put them on. Everybody else tries to be quiet.
const { lin, fill, line, cut, put, oval, type, fir, ground, S, each, glow, figure, scatter, sparrow, rimmed } = require('../kit.js');
exports.title = '森のヘッドホン';
exports.shade = '#06201c';
exports.draw = () =>
  `<rect width="600" height="600" fill="${lin(['#0e3a4a', ['#2a7a6a', 1, 0.55], '#b8e0a0'])}"/>` +
  scatter(40, [0, 0, 600, 260], [], (x, y, i) => fill(oval(x, y, 1 + (i % 3) * 0.6), '#ffffff', 0.8)) +
  glow(300, 240, 330, '#e8ffc8', 0.7) +
  each(11, i => fir(20 + i * 58, 480, 190 + ((i * 61) % 90), '#2a6a5a')) +
  line('M300 560L300 300M300 420L240 360M300 390L362 330', '#5a3a2a', 34) +
  cut(
    S(
      [
        [300, 66],
        [396, 84],
        [452, 156],
        [468, 250],
        [420, 336],
        [330, 366],
        [240, 362],
        [168, 330],
        [134, 246],
        [150, 152],
        [208, 84],
      ],
      true,
    ),
    lin(['#8ad06a', '#2f8a4a']),
    {
      h: 10,
      inside: scatter(46, [130, 80, 340, 280], [], (x, y, i) =>
        fill(oval(x, y, 22 + (i % 3) * 8, 17), i % 2 ? '#a8e08a' : '#2f8a4a', 0.35),
      ),
    },
  ) +
  line('M258 246Q274 262 290 246M316 246Q332 262 348 246', '#1a4a2a', 7) +
  line('M292 278Q303 288 314 278', '#1a4a2a', 6) +
  fill(oval(250, 276, 14, 9) + oval(358, 276, 14, 9), '#ff9a8a', 0.8) +
  line('M134 250C110 -10 490 -10 468 250', '#ffffff', 26) +
  line('M134 250C110 -10 490 -10 468 250', '#f08a4a', 12) +
  [
    [128, 1],
    [472, -1],
  ]
    .map(
      ([x, m]) => cut(oval(x, 262, 38, 62), lin(['#ffffff', '#d8d0c0']), { h: 6 }) + cut(oval(x - m * 9, 262, 22, 42), '#f08a4a', { h: 3 }),
    )
    .join('') +
  ground(
    [
      [-10, 486],
      [160, 470],
      [420, 480],
      [610, 462],
    ],
    lin(['#2a6a4a', '#0e3a30']),
    { h: 7, to: 610 },
  ) +
  put(sparrow(0, 0, 0.52), 402, 60) +
  rimmed(['#d8ffc8', 0, -2], () =>
    put(
      figure('itsuki', {
        at: [0, 0],
        k: 0.36,
        roll: -10,
        head: { yaw: 0.2, eyes: 'calm', mouth: 'soft' },
        wear: ['knit', { c: '#e8dcc0' }],
      }),
      96,
      450,
    ),
  ) +
  fill('M0 530L600 500L600 600L0 600Z', '#0e3a30') +
  fill(type('maru', '森のヘッドホン', 300, 576, 54, { space: 1 }), '#e8ffc8');
