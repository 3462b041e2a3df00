// A garden on a roof. A round gate of roses stands behind the middle; what is ripe may be eaten.
const {
  again,
  bench,
  bird,
  box,
  bulbs,
  c,
  cat,
  city,
  cloud,
  crown,
  disc,
  dots,
  fade,
  flowers,
  glow,
  group,
  hangingPlant,
  lampPost,
  line,
  lit,
  near,
  oval,
  path,
  pool,
  potPlant,
  pt,
  random,
  repeat,
  ring,
  shade,
  sheet,
  sky,
  space,
  thread,
  tree,
  veil,
} = require('../kit.js');

const s = space(),
  leafy = '#4fae8c',
  [x, y, r] = [1050, 470, 262];
// The gate: two rings of wood with leaves and roses about them.
const gate = () => {
  const some = random(6);
  const around = (count, shift, wide) =>
    ring(count, r, x, y, shift)
      .filter(p => p[1] < 560)
      .map(([a, b]) => [a + some(-wide, wide), b + some(-wide, wide)]);
  const posts = (light, wide) =>
    [-1, 1].map(k =>
      repeat(6, i => crown(x + k * r + some(-wide, wide), 560 + i * 46, 62, 58, i + k + 40, 17)).map(d => path(d, c(shade(leafy, light)))),
    );
  return [
    sheet(
      `M${x - r - 12} 850V${y}A${r + 12} ${r + 12} 0 0 1 ${x + r + 12} ${y}V850H${x + r - 12}V${y}` +
        `A${r - 12} ${r - 12} 0 0 0 ${x - r + 12} ${y}V850Z`,
      c('#d9946c'),
      0.8,
    ),
    [-0.3, -0.12, 0.04, 0.16].map((light, i) =>
      path(
        around(22, i * 0.27, 15).map(([a, b], j) => crown(a, b, 74 - i * 12, 58 - i * 9, i * 31 + j, 19)),
        c(shade(leafy, light)),
      ),
    ),
    posts(-0.2, 8),
    posts(0.02, 16),
    [
      ['#ff8fa6', 0.1],
      ['#ffd0d8', 0.45],
      ['#ff6f8f', 0.75],
    ].map(([color, shift]) => [dots(around(13, shift, 24), 13, c(color)), dots(around(13, shift, 24), 6, c(shade(color, -0.14)))]),
  ];
};
// A raised bed, 1.6 m wide, with whatever grows in it.
const bed = (...plants) => [
  group(0, -44, 1, plants),
  path(box(-84, -48, 168, 48, 4), fade([c('#d9a078'), c('#a8706c')])),
  line('M-84 -32H84M-84 -16H84', c('#8a5a5f'), 2, 'stroke-opacity=".6"'),
  path([box(-80, -50, 12, 50, 2), box(68, -50, 12, 50, 2)], c('#c98a6b')),
];
const tomatoes = () =>
  repeat(5, i =>
    group(
      i * 32 - 64,
      0,
      1,
      line('M0 0V-78', c('#c98a6b'), 3),
      path(crown(0, -46, 34, 66, i + 2, 14), c(shade(leafy, (i % 3) * 0.1 - 0.12))),
      dots(
        [
          [-8, -28],
          [9, -44],
          [-4, -62],
        ],
        5.5,
        c(i % 2 ? '#ff6a5f' : '#ffb04f'),
      ),
    ),
  );
const salad = () => repeat(6, i => path(crown(i * 27 - 68, -8, 32, 24, i + 9, 9), c(['#a8dc7a', '#7fd08f', '#c58ab0'][i % 3])));
// The greenhouse, with its own light.
const greenhouse = () => [
  path('M-120 0V-150L0 -222L120 -150V0Z', fade([c('#dff4ff'), c('#b8dcf0')]), 'fill-opacity=".55"'),
  glow(0, -90, 190, 0.9),
  repeat(7, i =>
    group(i * 30 - 90, -4, 1, path(crown(0, -34 - (i % 3) * 14, 44, 56 + (i % 3) * 16, i + 21, 14), c(shade(leafy, (i % 3) * 0.1 - 0.1)))),
  ),
  dots(
    [
      [-70, -60],
      [-20, -76],
      [34, -64],
      [80, -80],
    ],
    7,
    c('#ffb04f'),
  ),
  path('M-120 -150L0 -222L-40 -150L-70 0H-120Z', '#fff', 'fill-opacity=".28"'),
  line('M-120 0V-150L0 -222L120 -150V0ZM-120 -150H120M-40 -174V0M40 -174V0M0 -222V-150', c('#fff6f0'), 5),
];
const can = () => [
  path('M-18 0L-15 -26H13L16 0Z', c('#5fb0c7')),
  path('M4 -26H13L16 0H6Z', c(shade('#5fb0c7', -0.2))),
  line('M14 -8L36 -30M-14 -22Q-34 -20 -16 -6', c('#5fb0c7'), 4),
  path('M30 -36L42 -26L36 -22L27 -32Z', c(shade('#5fb0c7', 0.3))),
];

module.exports = () => [
  sky(0, 0, 2100, 0, 690, 4),
  disc(1050, 400, 128),
  cloud(160, 260, 330),
  cloud(1440, 210, 300, 0.85),
  cloud(560, 170, 170, 0.7),
  city(-20, 2120, 730, { low: 80, rise: 0.24, seed: 12 }),

  // the roof and its wall
  path(box(0, 700, 2100, 500), fade([c('#e8cdbf'), c('#b08fb8')])),
  s.box(-12, 0, 10.4, 24, 0.8, 0.4, '#e0b4b6', 1),
  s.stand(-3.1, 9, greenhouse()),
  [
    [2.4, 190],
    [3.5, 250],
    [5.1, 220],
  ].map(([a, h]) => s.stand(a, 9.6, tree(h, { seed: h, far: 0.1 }))),

  // stepping stones to the gate
  s.floor(
    path('M-110 1000H110L200 240H-200Z', c('#a8dcae')),
    repeat(6, i => path(oval((i % 2) * 44 - 22, 930 - i * 118, 46, 34), c(i % 2 ? '#fff0e4' : '#f4dcd4'))),
  ),
  lit(0.4, gate),
  lit(0.5, () => [
    s.stand(-2.9, 6.9, bed(salad())),
    s.stand(2.95, 6.9, bed(flowers(150, 46, ['#ff8fb3', '#ffd36e', '#b58be8', '#ffffff'], 3))),
    s.stand(-3.1, 5.5, bed(tomatoes())),
    s.stand(2.5, 5.6, bench()),
    s.stand(2.35, 5.6, cat(), 0.44),
    s.stand(-1.75, 5.3, can()),
  ]),
  [-1, 1].map(k => pool(1050 + k * 345, 830, 260)),
  [-1.85, 1.85].map(a => s.stand(a, 6.4, again(lampPost(210)))),
  group(860, 214, 1, bird('#ff9a8a')),
  bulbs(-50, 120, 786, 330, 70, 12, 12, ['#fff1c9', '#ffc9d8']),
  bulbs(1314, 330, 2150, 100, 70, 12, 12, ['#fff1c9', '#ffc9d8']),
  near(s.stand(2.35, 3, potPlant(120, { pot: '#ffb07a', seed: 5 }))),
  veil(),
];
