// The stage before a film's first night: the leader is running, the chairs wait for the cast.
const {
  again,
  box,
  bulb,
  c,
  camera,
  cat,
  curtain,
  disc,
  dots,
  fade,
  filmLamp,
  flowers,
  glow,
  group,
  line,
  lit,
  microphone,
  near,
  now,
  oval,
  path,
  pt,
  reel,
  repeat,
  ring,
  round,
  shade,
  shadow,
  sheet,
  space,
  star,
  thread,
  veil,
} = require('../kit.js');

const s = space(),
  red = '#d8485f',
  gold = '#f8ca78';
const both = draw => [-1, 1].map(k => group(1050, 0, [k, 1], draw()));
// The screen with its countdown: circles and a hand behind whoever stands in the middle.
const [x, y] = [1050, 386];
const leader = () => [
  sheet(box(560, 150, 980, 480, 10), c('#4b3d86'), 1.4),
  glow(x, y, 800, 1, '#fff0d8'),
  path(box(578, 168, 944, 444, 4), now().lamps ? round([['#fffdf4'], ['#f4e6dc', 1, 0.6], '#c9b8dc']) : c('#f6f0ee')),
  path(`M${x} ${y}V168H1522V${y}Z`, '#5a4b7a', 'fill-opacity=".16"'),
  line(`M578 ${y}H1522M${x} 168V612`, '#5a4b7a', 4, 'stroke-opacity=".55"'),
  [206, 176].map(r => line(oval(x, y, r), '#5a4b7a', r > 200 ? 9 : 5, 'stroke-opacity=".75"')),
  [
    [640, 226],
    [1460, 226],
    [640, 554],
    [1460, 554],
  ].map(p => path(star(...p, 21), '#5a4b7a', 'fill-opacity=".5"')),
];
// A stand of flowers with its ribbon, 1.7 m high.
const bouquet = (a, b, seed) => [
  path(oval(0, 0, 38, 5), now().dark, 'fill-opacity=".25"'),
  line('M-24 0L0 -96L24 0M0 -96V-104', c('#b9775f'), 4),
  path(
    repeat(11, i => oval(Math.sin(i * 2.3) * 30, -136 + Math.cos(i * 1.7) * 27, 17, 15)),
    c('#4fae8c'),
  ),
  [
    [a, 0],
    [b, 1],
    ['#ffffff', 2],
  ].map(([color, j]) => {
    const heads = repeat(8, i => [Math.sin((i * 3 + j) * 1.9 + seed) * 38, -138 + Math.cos((i * 3 + j) * 2.6) * 33]);
    return [dots(heads, 9.5, c(color)), dots(heads, 4, c(shade(color, -0.16)))];
  }),
  path('M-30 -98L30 -98L25 -58H-25Z', c('#fff6e6')),
  path(star(0, -77, 11), c(a)),
  thread('M-12 -58L-18 -34M12 -58L18 -34', c(a), 6),
];
// A director's chair.
const seat = color => [
  path(oval(0, 0, 32, 4), now().dark, 'fill-opacity=".25"'),
  thread('M-26 0L24 -50M26 0L-24 -50M-27 -104V-50M27 -104V-50M-30 -68H-20M30 -68H20', c('#c98a5b'), 5),
  path(box(-26, -54, 52, 8, 2), c(color)),
  path(box(-28, -106, 56, 24, 3), c(color)),
  path(star(0, -93, 8), c('#fff6e6')),
];
const rail = () => [
  line('M0 -84Q60 -40 120 -84', c('#ff8fa6'), 8),
  [0, 120].map(a => group(a, 0, 1, path([box(-3, -90, 6, 90), oval(0, 0, 13, 3)], c(gold)), dots([[0, -92]], 6, c(gold)))),
];

module.exports = hour =>
  lit(0.4, () => [
    path(box(0, 0, 2100, 1200), fade([c('#8a5a9a'), c('#c0809a')])),
    both(() => repeat(4, i => path(box(500 + i * 150, 120, 8, 620), c('#a0709f')))),
    leader(),

    // the boards, the carpet, the light
    path(s.quad([-9, 0, 7.4], [9, 0, 7.4], [9, 0, 1], [-9, 0, 1]), fade([c('#e0a080'), c('#8a5a70')], [0, 780, 0, 1150], true)),
    line(
      repeat(25, i => s.wire([i * 0.5 - 6, 0, 7.4], [i * 0.5 - 6, 0, 2.3])),
      c('#7a4a60'),
      2,
      'stroke-opacity=".45"',
    ),
    s.floor(
      path('M-150 740H150L190 230H-190Z', c(red)),
      path('M-136 740H-126L-160 230H-172ZM136 740H126L160 230H172Z', c(gold)),
      path(
        oval(0, 500, 190, 96),
        round([
          ['#fff3dc', 0.25 + 0.4 * hour.lamps],
          ['#fff3dc', 0.14 + 0.25 * hour.lamps, 0.6],
          ['#fff3dc', 0],
        ]),
      ),
    ),
    both(() =>
      path(
        'M330 -20H400L120 860H-180Z',
        fade([
          ['#fff0d0', 0.12 + 0.36 * hour.lamps],
          ['#fff0d0', 0],
        ]),
      ),
    ),

    // who will sit here, and what was sent to them
    lit(0.6, () => [
      [-2.75, -1.95, 1.95, 2.75].map((a, i) => s.stand(a, 6.9, again(seat(['#5fb0c7', '#ffb04f', '#a98af0', '#7fbf8f'][i])))),
      s.stand(-2.62, 5.7, bouquet('#ff8fb3', '#ffd36e', 1)),
      s.stand(2.62, 5.7, bouquet('#8fa8ff', '#ff9a8a', 2)),
      s.stand(2.72, 6.88, cat(), 0.54),
      s.stand(-1.3, 5.9, microphone(128)),
    ]),

    // the curtain is open, its upper edge hangs in scallops
    both(() => [shadow('M620 0H860V860H620Z', 1.2), curtain(640, 0, 440, 850, red, 9)]),
    both(() => path('M640 838H1080V852H640Z', c(gold))),
    repeat(10, i => {
      const d = `M${i * 215 - 25} -10H${i * 215 + 190}V80Q${i * 215 + 82} 168 ${i * 215 - 25} 80Z`;
      return [
        sheet(d, fade([c(shade(red, -0.3)), c(red)]), 0.6),
        line(`M${i * 215 + 190} 80Q${i * 215 + 82} 168 ${i * 215 - 25} 80`, c(gold), 9),
      ];
    }),
    near(s.stand(-2.4, 3, group(0, 0, 1.1, rail())), s.stand(2.1, 3, group(0, 0, [-0.95, 0.95], camera(88)))),
    veil(),
  ]);
