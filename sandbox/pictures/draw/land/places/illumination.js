// An avenue in winter. The tall tree stands behind the middle, and every branch has its own light.
const {
  again,
  bench,
  box,
  bulb,
  bulbs,
  c,
  cat,
  city,
  cloud,
  dots,
  fade,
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
  random,
  repeat,
  ring,
  shade,
  sheet,
  sky,
  space,
  star,
  thread,
  veil,
} = require('../kit.js');

const s = space(),
  snow = '#f4f4ff',
  gold = ['#ffe9a8', '#ffd0e8', '#bfe8ff'];
const lights = (points, size, colors = gold) => [
  colors.map((color, j) => {
    const some = points.filter((_, i) => i % colors.length == j);
    return [
      now().lamps && [3.8, 2.7, 1.8].map(k => dots(some, size * k, color, `stroke-opacity="${0.11 * now().lamps}"`)),
      dots(some, size, now().lamps ? color : c(shade(color, 0.3))),
    ];
  }),
];
// A bare tree, wound about with lamps, 4 m high.
const bare = seed => {
  const r = random(seed),
    tips = [],
    twigs = [];
  const grow = (x, y, a, long, left) => {
    const b = [x + Math.sin(a) * long, y - Math.cos(a) * long];
    twigs.push([`M${pt([x, y])}L${pt(b)}`, left]);
    for (let t = 0.2; t < 1; t += 16 / long) tips.push([x + (b[0] - x) * t + r(-3, 3), y + (b[1] - y) * t + r(-3, 3)]);
    if (left) [-1, 1].forEach(k => grow(...b, a + k * r(0.3, 0.62), long * r(0.62, 0.8), left - 1));
  };
  grow(0, 0, r(-0.05, 0.05), 130, 4);
  return [
    glow(0, -250, 250, 0.8, '#ffd9a8'),
    [4, 3, 2, 1, 0].map(k =>
      thread(
        twigs.filter(t => t[1] == k).map(t => t[0]),
        c('#8a6a8a'),
        2 + k * 3,
      ),
    ),
    lights(tips, 2.7),
  ];
};
// The tall tree: cloths of needles, garlands, balls and a star.
const tall = () => {
  const r = random(9),
    green = '#3f9a86',
    layer = i => [104 - i * 14.5, -40 - i * 74, -178 - i * 72];
  const skirt = i => {
    const [w, low, top] = layer(i);
    return (
      `M0 ${top}L${w} ${low}` + repeat(6, j => `Q${w - ((j + 0.5) * w) / 3} ${low + 15} ${w - ((j + 1) * w) / 3} ${low}`).join('') + 'Z'
    );
  };
  return [
    glow(0, -270, 420, 1, '#ffd9a0'),
    path(box(-11, -44, 22, 44), c('#8a5a6e')),
    repeat(6, i => [
      sheet(skirt(i), fade([c(shade(green, 0.14)), c(shade(green, -0.16))]), 0.3),
      path(
        `M0 ${layer(i)[2]}L${layer(i)[0] * 0.34} ${layer(i)[1] - 90}Q0 ${layer(i)[1] - 72} ${-layer(i)[0] * 0.3} ${layer(i)[1] - 92}Z`,
        c(snow),
      ),
    ]),
    lights(
      repeat(90, i => {
        const t = i / 90,
          w = (1 - t) * 92 + 6;
        return [Math.sin(i * 2.4) * w, -52 - t * 440 + Math.cos(i * 2.4) * 9];
      }),
      3.6,
      ['#fff0b0', '#ff9ac8', '#9ae4ff', '#fff0b0'],
    ),
    ['#ff7f8f', '#ffc65c', '#8fa8ff'].map((color, j) =>
      dots(
        repeat(7, i => [r(-0.8, 0.8) * (92 - i * 13), -58 - i * 62 - j * 14]),
        7,
        c(color),
      ),
    ),
    glow(0, -566, 110, 1, '#fff0b0'),
    path(star(0, -566, 27), now().lamps ? '#fff4c0' : c('#ffd76a')),
  ];
};
// An arch of light over the way.
const arch = () => {
  const d = 'M-190 0V-150A190 190 0 0 1 190 -150V0',
    on = ring(46, 190, 0, -150).filter(p => p[1] < -150);
  return [thread(d, c('#b9a9d8'), 5), lights([...on, ...repeat(8, i => [-190, -i * 19]), ...repeat(8, i => [190, -i * 19])], 4)];
};
const snowCat = () => [
  path([oval(0, -16, 24, 17), oval(0, -42, 17, 15), 'M-15 -48L-14 -66L-3 -55ZM15 -48L14 -66L3 -55Z'], c(snow)),
  dots(
    [
      [-6, -44],
      [6, -44],
    ],
    1.9,
    c('#3a2a6b'),
  ),
  thread('M-17 -30Q0 -24 17 -30M10 -28L14 -12', c('#ff7f8f'), 5),
];

module.exports = () => [
  sky(0, 0, 2100, 0, 640, 11),
  cloud(240, 240, 330, 0.7),
  cloud(1480, 190, 300, 0.7),
  city(-20, 2120, 730, { low: 120, rise: 0.2, seed: 31, far: 0.1 }),
  lit(0.4, () => path(box(0, 700, 2100, 500), fade([c(snow), c('#b8b4e8')]))),
  lit(0.55, () =>
    s.floor(
      path('M-200 2400H200L230 230H-230Z', c('#d8cfee')),
      repeat(9, i => path(`M-200 ${1500 - i * 150}H200V${1430 - i * 150}H-200Z`, c('#e6def6'))),
    ),
  ),
  s.stand(0, 11, lit(0.4, tall)),
  pool(1050, 866, 520),
  [14, 11.5, 9.2, 7.4].map((z, i) => [-1, 1].map(k => s.stand(k * 3.1, z, group(0, 0, [k, 1], again(bare((i % 2) + 3)))))),
  [10.2, 7.9].map(z => s.stand(0, z, again(arch()))),
  lit(0.5, () => [
    s.stand(-2.75, 6, bench('#d9946c')),
    s.stand(-2.75, 6.02, path('M-78 -47Q-40 -62 0 -54T78 -47V-42H-78Z', c(snow))),
    s.stand(-2.35, 5.95, cat(), 0.46),
    s.stand(2.4, 5.5, snowCat()),
  ]),
  lit(0.5, () =>
    [
      [-2.6, 5.2, 90],
      [2.7, 5, 120],
      [3.5, 5.6, 80],
    ].map(([a, z, w]) =>
      s.stand(a, z, path(`M${-w} 0C${-w} -32 ${w} -32 ${w} 0C${w} 12 ${-w} 12 ${-w} 0Z`, fade([c('#ffffff'), c('#d4cbec')]))),
    ),
  ),
  bulbs(-60, 60, 960, -70, 90, 13, 13, gold),
  bulbs(1140, -70, 2160, 60, 90, 13, 13, gold),
  dots(
    repeat(90, i => [(i * 613) % 2100, (i * 377) % 1100]),
    3.4,
    '#fff',
    'stroke-opacity=".8"',
  ),
  dots(
    repeat(40, i => [(i * 487 + 90) % 2100, (i * 691) % 1150]),
    6,
    '#fff',
    'stroke-opacity=".55"',
  ),
  veil(),
];
