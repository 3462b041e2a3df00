// Every stall sells stars. She has already tried them all.
const {
  figure,
  mane,
  cut,
  fill,
  line,
  lin,
  oval,
  each,
  put,
  rimmed,
  glow,
  stall,
  bulbs,
  scatter,
  star,
  spark,
  candy,
} = require('../kit.js');
const logo = require('../logos/event-2.js');
exports.title = logo.title;
exports.shade = '#2a0a3a';
exports.draw = () =>
  `<rect width="900" height="360" fill="${lin(['#2a1468', ['#7a2f9a', 1, 0.5], '#ff9a6a'])}"/>` +
  scatter(60, [0, 0, 900, 180], [], (x, y, i) => fill(i % 6 ? oval(x, y, 1 + (i % 3) * 0.5) : spark(x, y, 8), '#ffffff', 0.85)) +
  glow(690, 190, 330, '#ffe0a0', 0.85) +
  put(stall(0, 0, 250, 280, ['#e0503c', '#fff0d8'], '飴'), 440, 380) +
  put(stall(0, 0, 250, 280, ['#4a6ad0', '#fff0d8'], '星'), 760, 380) +
  bulbs([400, 20], [910, 40], 40, 13, ['#ffe08a', '#ff9ac8', '#9ae0ff'], 5) +
  rimmed(['#fff0c8', 0, -3], () =>
    figure('kohaku', {
      at: [684, 184],
      k: 0.8,
      roll: -8,
      head: { yaw: -0.2, mouth: 'laugh', eyes: 'open', brows: 'up', back: '' },
      under:
        mane(
          'kohaku',
          [
            [-10, -60],
            [-80, 60],
            [-120, 190],
            [-200, 260],
          ],
          [160, 160, 130, 90],
          6,
        ) +
        mane(
          'kohaku',
          [
            [10, -60],
            [80, 60],
            [110, 200],
            [190, 280],
          ],
          [160, 160, 130, 90],
          6,
        ),
      wear: [
        'kimono',
        {
          c: '#ffb41f',
          collar: '#d8342f',
          under: '#ffffff',
          sash: '#d8342f',
          cord: '#fff2d0',
          pattern: each(7, i => fill(star(-90 + ((i * 71) % 190), 60 + i * 30, 15), '#fff2c0')),
        },
      ],
      left: {
        to: [-216, 60],
        hand: 'grip',
        turn: 4,
        upright: 1,
        sleeve: { c: '#ffb41f', upTo: 0.66, w: [70, 82, 96], cuff: '#d8342f' },
        holds:
          line('M0 40L0 -110', '#fff2d0', 9) +
          glow(0, -150, 100, '#ffe08a', 0.8) +
          cut(star(0, -150, 56, 0.52), lin(['#fff6c0', '#ff9a2c']), { h: 4 }),
      },
      right: { to: [216, 90], hand: 'uuuu out', turn: 8, sleeve: { c: '#ffb41f', upTo: 0.66, w: [70, 82, 96], cuff: '#d8342f' } },
    }),
  ) +
  put(logo.draw(), -30, 18, 0.69) +
  scatter(
    16,
    [430, 30, 440, 300],
    [
      [700, 170, 130, 150],
      [480, 180, 90, 90],
      [850, 190, 80, 90],
    ],
    (x, y, i) => candy(x, y, 9 + (i % 3) * 3, ['#ffd65c', '#ff9ab8', '#9ae0ff'][i % 3], 0),
  );
