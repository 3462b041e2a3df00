// A park on a hill. Across the bay the big wheel turns behind the middle.
const {
  again,
  bench,
  boat,
  box,
  bulb,
  c,
  cat,
  city,
  cloud,
  crown,
  disc,
  dots,
  duck,
  fade,
  flowers,
  glow,
  group,
  lampPost,
  line,
  lit,
  now,
  oval,
  path,
  pool,
  pt,
  repeat,
  ring,
  ripples,
  shade,
  sheet,
  shine,
  sky,
  space,
  thread,
  tree,
  twig,
  veil,
  water,
  window,
} = require('../kit.js');

const s = space(),
  grass = '#8ad8a2',
  sweet = ['#ff7f9b', '#ffc65c', '#5fc7d8', '#a98af0', '#7fd08f'];
const [x, y, r] = [1050, 410, 246];
const cabin = color => [
  line('M0 -16V-4', c('#fff6f0'), 3),
  path('M-17 -2H17L13 21Q0 27 -13 21Z', c(color)),
  path(box(-12, 2, 24, 9, 3), window('#dbe8ff')),
  path('M-19 -1Q-17 -13 0 -14T19 -1Z', c(shade(color, 0.35))),
];
const wheel = () => [
  glow(x, y, 560, 0.7, '#ffc9ec'),
  thread(`M${x} ${y}L${x - 150} 700M${x} ${y}L${x + 150} 700M${x - 88} 590H${x + 88}`, c('#8a76d8', 0.2), 17),
  line(
    ring(18, r, x, y).map(p => `M${x} ${y}L${pt(p)}`),
    c('#cfc2ff', 0.25),
    3,
  ),
  line(oval(x, y, r), c('#f1e9ff', 0.1), 11),
  line(oval(x, y, r * 0.84), c('#cfc2ff', 0.2), 5),
  ['#fff3c4', '#ff9ae0', '#8ae8ff'].map((color, i) => dots(ring(18, r, x, y, i / 3), 5, now().lamps ? color : c('#ffffff'))),
  now().lamps && [0.3, 0.55].map((k, i) => dots(ring(18, r * k, x, y, i / 2), 3.4, '#ffd9f4')),
  dots([[x, y]], 34, c('#ff8fb3')),
  dots([[x, y]], 16, bulb('#fff6e6')),
  ring(14, r, x, y, 0.5).map(([a, b], i) => group(a, b + 16, 1, again(cabin(sweet[i % 5])))),
];
// For a closer look one needs a coin.
const telescope = () => [
  path([box(-4, -92, 8, 92), oval(0, 0, 20, 4)], c('#5a4b96')),
  path('M-30 -116L22 -128L27 -106L-25 -94Z', c('#ff8fa6')),
  path('M22 -128L40 -136L47 -106L27 -106Z', c('#ffd98a')),
  path('M-30 -116L-25 -94L-36 -94L-40 -112Z', c('#4b3d86')),
  path(box(-12, -96, 24, 16, 4), c('#7a6bc0')),
];
const rail = () => [
  line(
    repeat(24, i => `M${i * 92 - 10} 828V${i % 6 ? 902 : 912}`),
    c('#b9775f'),
    9,
  ),
  line('M-20 838H2120M-20 872H2120', c('#d9946c'), 11),
  line('M-20 834H2120', c('#ffe0c4'), 3, 'stroke-opacity=".7"'),
];

module.exports = () => [
  sky(0, 0, 2100, 0, 620, 7),
  disc(430, 240, 78),
  cloud(130, 400, 300, 0.9),
  cloud(1560, 230, 360, 0.9),
  cloud(640, 170, 180, 0.7),
  city(-20, 2120, 700, { low: 46, rise: 0.15, seed: 21, far: 0.2, pane: 13 }),
  lit(0.5, wheel),
  path('M560 706Q780 680 1050 682T1540 706Z', c('#b7a0d8', 0.25)),

  // the bay, and the wheel once more in it
  water(700, 240),
  now().lamps &&
    dots(
      ring(30, 1, x, 0).map(([a], i) => [x + (a - x) * 210, 736 + (i % 5) * 24]),
      5,
      '#ffd0f0',
      'stroke-opacity=".35"',
    ),
  shine(1050, 716, 900, 190),
  ripples(100, 2000, 716, 880, 40),
  group(640, 756, 1, boat('#ff8a7a')),
  group(1440, 742, 0.7, boat('#8fa8ff')),
  group(1610, 800, 1, duck()),

  // our hill
  sheet('M0 900Q420 872 1050 884T2100 896V1200H0Z', fade([c(grass), c(shade(grass, -0.3))])),
  rail(),
  path('M560 1200Q820 1010 1050 962Q1280 1010 1540 1200Z', c('#fbe6cf'), 'fill-opacity=".85"'),
  pool(700, 962, 300),
  pool(1400, 962, 300),
  [700, 1400].map(a => group(a, 950, 1.25, again(lampPost(280)))),
  lit(0.5, () => [
    group(470, 986, 1.5, bench('#ff9a8a')),
    group(540, 919, 1.4, cat()),
    group(1600, 986, 1.5, telescope()),
    group(220, 980, 1.6, flowers(130, 30, ['#ffd36e', '#ffffff', '#ff8fb3'], 4)),
    group(1830, 990, 1.6, flowers(150, 32, ['#b58be8', '#ffffff', '#ff8fb3'], 8)),
  ]),
  group(1960, 960, 1.5, tree(430, { seed: 6, color: '#4fb592' })),
  twig(220, 110, 1),
  veil(),
];
