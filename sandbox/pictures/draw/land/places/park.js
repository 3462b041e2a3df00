// A park with a pond. Sun or moon stand behind the middle and lie on the water.
const {
  bench,
  box,
  c,
  cat,
  city,
  cloud,
  crown,
  disc,
  duck,
  fade,
  flowers,
  group,
  lampPost,
  lily,
  line,
  lit,
  oval,
  path,
  pavilion,
  pool,
  redBridge,
  ripples,
  shade,
  sheet,
  shine,
  sky,
  tree,
  twig,
  veil,
  water,
} = require('../kit.js');

const grass = '#8ad8a2';
const wood = (list, base, far, color) =>
  list.map(([x, h], i) => group(x, base, 1, tree(h, { seed: x, far, color: shade(color, (i % 3) * 0.07 - 0.07) })));
// The old tree at the right edge, with a swing.
const oldTree = () => {
  const leaves = (x, y, w, h, light, seed) => path(crown(x, y, w, h, seed, 70), c(shade('#4fb592', light)));
  return [
    line('M1660 300V770M1756 300V770', c('#e3cdb2'), 4),
    path(box(1640, 768, 136, 14, 4), c('#d9946c')),
    path('M1740 1012Q1806 980 1800 860Q1792 640 1760 480L1640 330L1668 322L1790 430Q1800 300 1830 200H1852V1012Z', c('#a8747e')),
    path(
      'M1850 1012Q1862 800 1842 560Q1846 400 1866 200H1880Q1850 340 1862 470L1960 380L1972 396L1874 560' +
        'Q1880 720 1890 870Q1896 980 1970 1012Z',
      c('#8a5a70'),
    ),
    sheet(crown(1850, 190, 760, 400, 3, 70), c(shade('#4fb592', -0.3)), 1.2),
    leaves(1600, 250, 330, 210, -0.1, 4),
    leaves(1960, 240, 420, 250, -0.14, 5),
    leaves(1760, 150, 460, 260, 0.02, 6),
    leaves(1640, 190, 190, 110, 0.18, 7),
    leaves(1880, 110, 260, 130, 0.16, 9),
  ];
};

module.exports = () => [
  sky(0, 0, 2100, 0, 560),
  disc(1050, 420, 216),
  cloud(260, 330, 330),
  cloud(1330, 200, 260, 0.7),
  cloud(640, 220, 180, 0.7),
  city(-20, 2120, 650, { low: 50, rise: 0.2, seed: 3, far: 0.18 }),
  wood(
    [
      [30, 330],
      [190, 270],
      [330, 300],
      [480, 230],
      [600, 190],
    ],
    680,
    0.45,
    '#5fbb98',
  ),
  wood(
    [
      [1290, 170],
      [1620, 250],
      [1760, 300],
      [1920, 270],
      [2080, 340],
    ],
    680,
    0.45,
    '#5fbb98',
  ),

  // the far shore
  sheet('M0 668Q300 640 620 656T1050 652T1500 654T2100 640V760H0Z', c(shade(grass, 0.1), 0.3), 0.6),
  group(1450, 672, 0.92, pavilion()),
  wood(
    [
      [40, 260],
      [300, 180],
      [1770, 200],
      [2000, 270],
    ],
    700,
    0.22,
    '#4fae90',
  ),

  // the pond
  water(680, 280),
  path('M0 680H2100V716Q1500 690 1050 700T0 716Z', c('#5aa59a', 0.35), 'fill-opacity=".45"'),
  shine(1050, 704, 930, 160),
  ripples(200, 1900, 704, 920, 34),
  path([oval(335, 716, 96, 17), oval(785, 716, 90, 16)], c(shade(grass, 0.05), 0.2)),
  group(560, 706, 1, redBridge(470)),
  group(838, 712, 1, tree(110, { seed: 4, far: 0.2 })),
  group(1310, 745, 1.1, duck()),
  [
    [1385, 756],
    [1432, 762],
  ].map(([x, y]) => group(x, y, 0.7, duck('#ffe9c0'))),
  [
    [1500, 820, 110, '#ff9ac0'],
    [1600, 790, 80],
    [1420, 848, 80],
  ].map(([x, y, w, flower]) => group(x, y, 1, lily(w, flower))),
  [
    [410, 830, 90],
    [520, 850, 110, '#ff9ac0'],
    [640, 826, 70, '#fff0f6'],
  ].map(([x, y, w, flower]) => group(x, y, 1, lily(w, flower))),

  // our shore
  sheet('M0 850Q260 830 520 886T1050 942T1580 890T2100 846V1200H0Z', fade([c(grass), c(shade(grass, -0.25))])),
  path('M820 1200Q960 1010 1050 950Q1140 1010 1280 1200Z', c('#fbe6cf'), 'fill-opacity=".8"'),
  pool(640, 950, 300),
  group(640, 935, 1.25, lampPost(290)),
  lit(0.6, () => [group(440, 970, 1.45, bench()), group(380, 904, 1.45, cat())]),
  group(1560, 950, 1.5, flowers(120, 30, ['#ff8fb3', '#ffd36e', '#ffffff'], 3)),
  group(230, 900, 1.3, flowers(130, 30, ['#b58be8', '#ffffff'], 5)),
  oldTree(),
  twig(230, 120, 1),
  veil(),
];
