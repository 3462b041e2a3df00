// An old cinema's foyer. Its stairs lead up to a tall window and to both doors of the hall.
const {
  again,
  bloom,
  box,
  bulb,
  c,
  cat,
  city,
  cloud,
  curtain,
  disc,
  dots,
  fade,
  glow,
  group,
  line,
  lit,
  oval,
  pane,
  path,
  popcorn,
  poster,
  ray,
  repeat,
  shade,
  sheet,
  sky,
  space,
  veil,
  walls,
  window,
} = require('../kit.js');

const s = space(),
  red = '#d8505f',
  gold = '#f5c46f',
  cream = '#ffe9d2',
  plum = '#b0627f';
const view = () => [
  sky(840, 140, 420, 80, 500),
  glow(1050, 500, 360, 0.9, '#f0a8ff'),
  disc(1140, 300, 50),
  cloud(870, 350, 150),
  city(840, 1260, 580, { low: 60, rise: 0.1, pane: 12, seed: 4 }),
];
// Six steps with a carpet, the farthest drawn first.
const stairs = () =>
  repeat(6, k => {
    const y = 0.17 * (5 - k),
      z = 6.3 + 0.26 * (5 - k);
    return [s.box(-1.75, y, z, 3.5, 0.17, 0.3, cream), s.box(-0.95, y, z - 0.01, 1.9, 0.175, 0.3, red)];
  });
const column = () => [
  path(box(-22, -420, 44, 420), fade([c(shade(cream, -0.3)), c(cream), c(shade(cream, -0.1)), c(shade(cream, -0.36))], [0, 0, 1, 0])),
  path([box(-32, -14, 64, 14, 2), box(-30, -432, 60, 14, 3), box(-26, -418, 52, 6)], c(gold)),
];
const door = () => [
  curtain(-62, -265, 124, 265, red),
  path('M-70 -262H70V-286Q0 -316 -70 -286Z', c(gold)),
  dots([[0, -286]], 7, bulb()),
  glow(0, -286, 90, 0.7),
];
const framed = art => [path(box(-38, -8, 76, 102, 4), c(gold)), art];
const booth = () => [
  path(box(-62, -96, 124, 96, 3), c(red)),
  path(
    repeat(5, i => box(i * 23 - 56, -86, 18, 78, 2)),
    c(shade(red, -0.2)),
  ),
  path(box(-56, -196, 112, 100), window()),
  path([box(-62, -200, 9, 104), box(53, -200, 9, 104), box(-3, -200, 6, 104)], c(gold)),
  path('M-20 -96V-112Q0 -128 20 -112V-96Z', c('#7a4a8f')),
  path(box(-68, -102, 136, 8, 3), c(gold)),
  path('M-74 -198Q-60 -232 0 -236T74 -198Z', c(red)),
  path('M-74 -198Q-60 -232 0 -236Q-30 -224 -34 -198Z', c(shade(red, 0.25))),
  path(box(-76, -204, 152, 12, 5), c(gold)),
  dots(
    repeat(11, i => [i * 13.6 - 68, -198]),
    3,
    bulb(),
  ),
  dots([[0, -240]], 6, c(gold)),
  glow(0, -150, 190, 0.6),
];
const counter = () => [
  path(box(-80, -98, 160, 98, 3), c(plum)),
  path(
    repeat(4, i => box(i * 37 - 72, -86, 32, 76, 2)),
    c(shade(plum, -0.2)),
  ),
  path(box(-86, -104, 172, 9, 3), c(gold)),
  path(box(-58, -182, 76, 78, 4), window()),
  group(-20, -106, 1, popcorn(70, 42)),
  line(box(-58, -182, 76, 78, 4), c(gold), 4),
  path(box(-64, -196, 88, 16, 5), c(red)),
  dots(
    repeat(6, i => [i * 15 - 57, -188]),
    2.6,
    bulb(),
  ),
  ['#ff8f9f', '#8fa8ff', '#ffd07a'].map((color, i) =>
    group(34 + i * 18, -104, 1, path('M-7 -22H7L5 0H-5Z', c(color)), line('M1 -22L5 -32', c('#ffffff'), 1.6)),
  ),
  glow(-20, -140, 150, 0.7),
];
const rope = () => [
  line('M0 -84Q60 -40 120 -84', c(red), 7),
  path(
    [0, 120].map(x => box(x - 2.5, -88, 5, 88) + oval(x, -90, 5) + oval(x, -1, 14, 3)),
    c(gold),
  ),
];
const chandelier = () => [
  line('M0 -160V50', c(gold), 4),
  glow(0, 80, 210, 0.8),
  path(
    [0, 1, 2].map(i => oval(0, 96 - i * 20, 46 - i * 13, 5)),
    c(gold),
  ),
  dots(
    repeat(7, i => [i * 14 - 42, 88 + Math.sin((i / 6) * Math.PI) * 5]),
    5,
    bulb(),
  ),
  dots(
    repeat(5, i => [i * 13 - 26, 69]),
    4,
    bulb(),
  ),
  dots(
    [
      [0, 110],
      [-16, 107],
      [16, 107],
    ],
    3,
    c('#ffe9f4'),
  ),
];

module.exports = () =>
  lit(0.45, () => [
    walls(s, {
      half: 4.6,
      height: 5,
      depth: 8,
      wall: '#f0aca4',
      side: '#cf7f90',
      ceiling: '#f8d3c0',
      floor: '#fbe3d0',
      tiles: '#dcbcc0',
    }),
    bloom(1050, 360, 700),
    glow(620, 380, 480, 0.7),
    glow(1480, 380, 480, 0.7),
    sheet('M826 560V370Q826 154 1050 154T1274 370V560Z', c(gold)),
    pane('M850 560V370Q850 178 1050 178T1250 370V560Z', view(), { frame: cream, width: 8, bars: 'M850 366H1250M950 170V560M1150 170V560' }),
    [-3.95, 3.95].map(x => s.stand(x, 7.98, again(door()))),
    stairs(),
    lit(0.7, () => [-2.25, 2.25].map(x => s.stand(x, 7.4, again(column())))),

    // a carpet towards the stairs
    s.floor(path('M-95 630H95L110 230H-110Z', c(red)), path('M-88 630H-82L-96 230H-103ZM82 630H88L103 230H96Z', c(gold))),
    s.floor(ray('M-90 620H90L40 290H-260Z', 0.7)),

    // tickets to the left, sweets to the right
    [-4.6, 4.6].map(x => [
      s.side(x, 6.9, framed(poster('moon', '#8fa8ff')), 2.6),
      s.side(x, 5.7, framed(poster('star', '#ff9ab0')), 2.6),
      s.side(x, 4.7, framed(poster('house', '#ffe0a8')), 2.6),
    ]),
    s.stand(-2.98, 7.95, group(0, 0, 0.85, framed(poster('reel', '#ffd9a0', red))), 2.95),
    s.stand(2.98, 7.95, group(0, 0, 0.85, framed(poster('wave', '#a9c8ff'))), 2.95),
    lit(0.8, () => [s.stand(-3.25, 6, booth()), s.stand(3.25, 6, counter())]),
    [-3.15, 3.15].map(x => s.stand(x, 6.4, again(chandelier()), 3.9)),
    s.stand(-2.25, 5.1, rope()),
    s.stand(1.05, 5.1, rope()),
    s.stand(2.2, 5.7, cat()),
    veil(),
  ]);
