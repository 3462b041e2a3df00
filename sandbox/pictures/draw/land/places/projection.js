// Where films are shown from: two old projectors, and the hall behind the window.
const {
  box,
  c,
  cans,
  cat,
  city,
  clock,
  cup,
  disc,
  dots,
  fade,
  glow,
  group,
  line,
  lit,
  pane,
  path,
  pendant,
  poster,
  reel,
  repeat,
  round,
  shade,
  shadow,
  shelf,
  sky,
  space,
  through,
  veil,
  walls,
} = require('../kit.js');

const s = space(),
  red = '#e8747a',
  brass = '#f6c67c',
  port = box(760, 262, 580, 330, 16);
// The hall. A film runs when the lamps burn.
const seats = (y, w, count, color) =>
  path(
    repeat(count, i => {
      const x = 1050 + (i - count / 2) * w;
      return `M${x + 2} 620V${y + 14}Q${x + 2} ${y} ${x + w / 2} ${y}T${x + w - 2} ${y + 14}V620Z`;
    }),
    c(color),
  );
const hall = hour => [
  path(box(740, 250, 620, 360), fade([c('#6a4a9a'), c('#8a5aa6')])),
  path('M740 250H890V520L740 600ZM1360 250H1210V520L1360 600Z', c('#7a529c')),
  line('M740 340L890 372M1360 340L1210 372M740 470L890 450M1360 470L1210 450', c('#e0a0a6'), 6),
  glow(1050, 400, 330, 1, '#ffe3f4'),
  path(box(880, 292, 340, 192, 4), c('#3f2a6b')),
  path(
    box(890, 300, 320, 176),
    hour.lamps
      ? round(
          [
            ['#fffaf0', 1, 0],
            ['#ffe0ec', 1, 0.35],
            ['#c9aeff', 1, 0.8],
            ['#8f9bf5', 1, 1],
          ],
          ' cy=".6" r=".8"',
        )
      : fade([c('#fffaf0'), c('#e6e2ff')]),
  ),
  hour.lamps && path('M890 444Q960 416 1050 434T1210 436V476H890Z', '#6a52c4'),
  hour.lamps && path('M740 404L890 300V476L740 424ZM1360 404L1210 300V476L1360 424Z', '#ffeaf6', `fill-opacity="${0.3 * hour.lamps}"`),
  seats(508, 38, 12, '#b0486a'),
  seats(530, 48, 11, '#d05068'),
  seats(556, 62, 10, '#ec6478'),
  path('M800 262H880L760 560V400ZM910 262H940L800 592H768Z', '#fff', 'fill-opacity=".12"'),
];
// One of the projectors: `k` is its side. Its reels turn on the side that we see.
const projector = (hour, k) => {
  const x = k * 2.45,
    side = x - k * 0.2;
  return [
    s.box(x - 0.2, 0, 4.6, 0.4, 0.9, 0.9, '#6a70b0', 0.8),
    s.box(x - 0.07, 1.5, 4.4, 0.14, 1.5, 0.14, '#9aa6cc'),
    s.box(x - 0.13, 2.94, 4.36, 0.26, 0.06, 0.2, brass),
    s.box(x - 0.2, 0.9, 4.9, 0.4, 0.55, 0.5, red),
    s.side(side, 5.2, reel(46), 1.86),
    s.side(side, 5.1, reel(36, 0.5), 0.46),
    s.box(x - 0.27, 0.88, 4.1, 0.54, 0.66, 0.75, red, 0.8),
    s.stand(
      x,
      4.1,
      [
        path(box(-20, -56, 40, 34, 3), c(shade(red, -0.22))),
        line('M-15 -49H15M-15 -42H15M-15 -35H15M-15 -28H15', hour.lamps ? '#ffe2a0' : c('#5a3350'), 3),
        dots(
          [
            [-12, -11],
            [12, -11],
          ],
          4,
          c(brass),
        ),
        dots([[0, -11]], 6, c('#fff6ea')),
        glow(0, -40, 60, 0.8),
      ],
      0.88,
    ),
  ];
};
// The bench below the window, where films are wound back and mended.
const bench = () => [
  s.box(-1.75, 0, 5.4, 3.5, 0.76, 0.55, '#d9a07a', 0.8),
  s.stand(0, 5.4, [
    path(
      repeat(5, i => box(i * 70 - 172, -66, 64, 58, 2)),
      c('#c48a6c'),
    ),
    dots(
      repeat(5, i => [i * 70 - 140, -56]),
      2.4,
      c(brass),
    ),
  ]),
  s.stand(
    -1.1,
    5.65,
    [
      line('M-42 0V-26M38 0V-26', c('#5a4b96'), 4),
      line('M-42 -12H38', c('#4a3550'), 2),
      group(-42, -28, 1, reel(22)),
      group(38, -28, 1, reel(22, 0.45)),
    ],
    0.76,
  ),
  s.stand(0.85, 5.65, cans(5), 0.76),
  s.stand(0.6, 5.6, cup('#ff9a8f'), 0.76),
  s.stand(1.45, 5.6, cat(), 0.76),
];
// What lies on a shelf: cans, and now and then a reel.
const store = (i, w, h) =>
  i % 3 == 1
    ? [group(24, -h * 0.46, 1, reel(h * 0.44)), group(66, 0, 0.95, cans(4))]
    : [group(20, 0, 0.95, cans(3 + (i % 2))), group(58, 0, 0.95, cans(5 - (i % 3)))];
// Film that hangs to dry.
const strips = () =>
  repeat(4, i => [
    path(box(i * 15 - 30, 0, 10, 74 + (i % 3) * 16), c('#4a3f68')),
    path(
      repeat(5 + (i % 3), j => box(i * 15 - 28, 4 + j * 14, 6, 10)),
      c(['#ffc9a0', '#ffb3c6', '#b9c9ff', '#ffe2a0'][i]),
    ),
  ]);

module.exports = hour =>
  lit(0.5, () => [
    walls(s, {
      half: 3.4,
      height: 3,
      depth: 6,
      wall: '#9fc4d6',
      side: '#86aecb',
      ceiling: '#bcd4e4',
      floor: '#cf9f90',
      skirting: '#5a6fa0',
    }),
    path(box(370, 660, 1360, 180), c('#7f98cc')),
    path(box(370, 652, 1360, 10), c(brass)),
    glow(1050, 430, 620, 0.4, '#ffe0f0'),
    glow(560, 380, 360, 0.7),
    glow(1560, 380, 360, 0.7),

    // the window to the hall
    shadow(port, 1.2),
    line(port, c(brass), 36),
    through(port, hall(hour)),
    line(port, c('#a9684f'), 5),
    bench(),
    s.side(-3.4, 4.6, poster('star', '#ff9ab0'), 2.2),
    s.side(3.4, 4.6, poster('house', '#ffe0a8'), 2.2),

    // left: what is shown this month; right: what the weather is like
    lit(0.6, () => s.stand(-3.3, 5.98, shelf(112, 232, 6, store, '#d9a07a', '#7a5a78'))),
    pane(
      box(1470, 300, 210, 250, 6),
      [sky(1470, 280, 210, 240, 480), disc(1620, 372, 28), city(1470, 1690, 552, { low: 70, rise: 0.04, pane: 11, seed: 3 })],
      { frame: '#fff3e6', width: 10, bars: 'M1575 300V550M1470 420H1680' },
    ),
    s.stand(-1.85, 5.95, strips(), 2.5),
    s.stand(1.72, 5.98, clock(15), 2.2),
    [-1.7, 1.7].map((x, i) => s.stand(x, 5, pendant(30, ['#ffb86b', '#ff9a8a'][i]), 3)),

    projector(hour, -1),
    projector(hour, 1),
    veil(),
  ]);
