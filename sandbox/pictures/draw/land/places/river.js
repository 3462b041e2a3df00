// A promenade by the river. The light of sun or moon lies on the water behind the middle.
const {
  again,
  bench,
  bicycle,
  boat,
  box,
  bulb,
  bulbs,
  c,
  cat,
  city,
  cloud,
  disc,
  dots,
  duck,
  fade,
  glow,
  group,
  lampPost,
  line,
  lit,
  path,
  pool,
  repeat,
  ripples,
  shine,
  sky,
  space,
  twig,
  veil,
  water,
  wire,
} = require('../kit.js');

const s = space(),
  top = x => 604 - 34 * (1 - ((x - 1050) / 1150) ** 2); // the bridge's upper edge
const arches = repeat(5, i => i * 420 + 210);
const bridge = () => {
  const deck = repeat(15, i => [i * 155 - 35, top(i * 155 - 35)]);
  const arch = x => `M${x - 172} 700V690Q${x - 160} 614 ${x} 614T${x + 172} 690V700Z`;
  return [
    path([wire(deck), 'V700H-35Z', arches.map(arch)], fade([c('#f0c0cc', 0.15), c('#c095cf', 0.25)]), 'fill-rule="evenodd"'),
    line(wire(deck), c('#fff0ea', 0.1), 10),
    line(
      arches.map(x => `M${x - 172} 690Q${x - 160} 614 ${x} 614T${x + 172} 690`),
      c('#fff0ea', 0.25),
      5,
    ),
    repeat(10, i =>
      group(
        i * 220 + 60,
        top(i * 220 + 60),
        1,
        line('M0 0V-46', c('#7a68b8', 0.2), 4),
        glow(0, -50, 60, 0.9),
        dots([[0, -50]], 7, bulb('#fff6ea')),
      ),
    ),
  ];
};
const railing = () => [
  line(
    repeat(44, i => `M${i * 48 + 20} 740V880`),
    c('#6a58a8'),
    5,
  ),
  line('M0 770H2100', c('#6a58a8'), 4),
  line('M0 735H2100', c('#8f7cc8'), 12),
  line('M0 731H2100', c('#fff0ea'), 3, 'stroke-opacity=".6"'),
  path(
    repeat(6, i => box(i * 384 + 60, 722, 16, 164, 4)),
    c('#5a4b96'),
  ),
];

module.exports = () => [
  sky(0, 0, 2100, 0, 600, 6),
  disc(1050, 410, 196),
  cloud(240, 270, 360),
  cloud(1420, 220, 330, 0.85),
  cloud(1640, 390, 240, 0.7),
  cloud(620, 430, 160, 0.6),
  city(-20, 2120, 650, { low: 70, rise: 0.24, seed: 12 }),
  path('M0 640Q500 612 1050 628T2100 616V700H0Z', c('#4fa890', 0.4)),
  water(660, 300),
  ripples(0, 2100, 712, 900, 46),
  shine(1050, 702, 900, 120),
  bridge(),
  group(1440, 800, 1.3, boat()),
  group(850, 775, [-1, 1], duck()),
  group(800, 783, [-0.66, 0.66], duck('#ffe9c0')),

  // the promenade
  path(box(0, 880, 2100, 320), fade([c('#f6dbd4'), c('#b394c6')])),
  line(
    [repeat(15, i => s.wire([i * 1.1 - 7.7, 0, 5.2], [i * 1.1 - 7.7, 0, 2.4])), 'M0 930H2100M0 1000H2100M0 1090H2100'],
    c('#8a70b0'),
    2.4,
    'stroke-opacity=".4"',
  ),
  path(box(0, 872, 2100, 16), c('#fff0ea')),
  railing(),
  pool(330, 920, 330),
  pool(1797, 920, 330),
  s.stand(-2.94, 4.9, again(lampPost(245))),
  s.stand(3.05, 4.9, again(lampPost(245))),
  bulbs(-60, 400, 330, 380, 40, 8, 12),
  bulbs(1797, 380, 2160, 400, 40, 8, 12),
  lit(0.5, () => [s.stand(-1.95, 4.5, bench()), s.stand(-2.2, 4.5, cat(), 0.46), s.stand(2.05, 4.5, bicycle())]),
  twig(1850, 120, -1, '#e87fa6', 5),
  veil(),
];
