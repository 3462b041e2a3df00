// What stands on roofs, in parks, at stations and in streets.
const {
  now,
  all,
  repeat,
  group,
  n,
  ring,
  random,
  c,
  shade,
  fade,
  poly,
  box,
  oval,
  path,
  line,
  thread,
  dots,
  shadow,
  sheet,
  glow,
} = require('./pen.js');
const { foot, metal, window } = require('./things.js');

const star = (x, y, r) => {
  const inner = ring(5, r * 0.45, x, y, 0.5);
  return poly(ring(5, r, x, y).flatMap((p, i) => [p, inner[i]]));
};
// A striped cloth that hangs from 0, 0 and ends in scallops.
function awning(w, h, color, other = '#fff3e2', count = 8) {
  const t = w / count,
    scallop = `h${n(t)}a${n(t / 2)} ${n(t / 2)} 0 0 1 ${n(-t)} 0Z`;
  const strip = i => box(i * t - w / 2, 0, t, h) + `M${n(i * t - w / 2)} ${h}${scallop}`;
  return all(
    [color, other].map((paper, k) =>
      path(
        repeat(count, i => i % 2 == k && strip(i)),
        c(paper),
      ),
    ),
    path(box(-w / 2, 0, w, h * 0.2), '#fff', 'fill-opacity=".25"'),
    path(box(-w / 2, h * 0.8, w, h * 0.2), now().dark, 'fill-opacity=".12"'),
  );
}

// ---- to sit on
// A folding chair with a striped cloth, seen from behind.
const deckChair = color =>
  all(
    foot(34),
    thread('M-26 0L-20 -62M26 0L20 -62', c('#a8685c'), 4),
    path('M-25 -30V-92Q0 -98 25 -92V-30Q0 -22 -25 -30Z', c(color)),
    path(
      [-17, -3, 11].map(x => `M${x} -95h7V-${x == -3 ? 26 : 29}h-7Z`),
      c('#fff3e2'),
    ),
    path('M-25 -30V-36Q0 -28 25 -36V-30Q0 -22 -25 -30Z', now().dark, 'fill-opacity=".25"'),
    path(box(-28, -96, 56, 5, 2.5), c('#c98a6b')),
    thread('M-26 -96V-24M26 -96V-24', c('#b9775f'), 3.4),
    now().lamps && line('M-26 -96H26', '#ffd9f4', 2, 'stroke-opacity=".8"'), // the screen's light
  );
const bench = (color = '#e0a070', w = 160) =>
  all(
    foot(w * 0.56),
    path([box(-w * 0.38 - 3, -84, 6, 84), box(w * 0.38 - 3, -84, 6, 84)], c(metal)),
    repeat(3, i => path(box(-w / 2, -86 + i * 14, w, 10, 3), c(shade(color, 0.12 - i * 0.08)))),
    path(`M${-w / 2 - 3} -38L${8 - w / 2} -46H${w / 2 - 8}L${w / 2 + 3} -38Z`, c(shade(color, 0.25))),
    path(box(-w / 2 - 3, -38, w + 6, 7, 2), c(shade(color, -0.1))),
  );

// ---- to buy something
const popcorn = (w, h, seed = 2) => {
  const r = random(seed);
  return (
    path(`M${-w / 2} 0V${n(-h * 0.7)}Q0 ${n(-h * 1.2)} ${w / 2} ${n(-h * 0.7)}V0Z`, c('#ffd98a')) +
    dots(
      repeat(26, () => [r(2 - w / 2, w / 2 - 2), -r(h * 0.9)]),
      3.2,
      c('#fff3cf'),
    )
  );
};
const cart = (color = '#ff7f8f') =>
  all(
    foot(66),
    path([box(-46, -150, 4, 100), box(42, -150, 4, 100)], c('#fff0dd')),
    glow(0, -110, 140, 0.8),
    path(box(-40, -140, 80, 54), window(), 'fill-opacity=".8"'),
    group(0, -88, 1, popcorn(64, 40)),
    sheet(box(-48, -88, 96, 64, 5), c(color), 0.4),
    path(box(-40, -78, 80, 44, 3), c(shade(color, -0.15))),
    path(star(0, -56, 16), c('#fff0c4')),
    path(box(-54, -92, 108, 7, 3), c('#fff0dd')),
    dots(
      [
        [-30, -17],
        [30, -17],
      ],
      17,
      c('#5a3f78'),
    ),
    dots(
      [
        [-30, -17],
        [30, -17],
      ],
      12,
      c('#ffd98a'),
    ),
    line('M-42 -17h24M-30 -29v24M18 -17h24M30 -29v24', c('#5a3f78'), 2),
    dots(
      [
        [-30, -17],
        [30, -17],
      ],
      3.5,
      c('#5a3f78'),
    ),
    group(0, -172, 1, shadow(box(-56, 0, 112, 22), 0.3), awning(112, 24, color)),
  );
// An open stall, 200 wide; `ware` hangs in it.
const stall = (color, ware) =>
  all(
    foot(100),
    glow(0, -110, 170, 0.8),
    path(box(-84, -190, 168, 190), window('#e6d3ea')),
    ware,
    sheet(box(-92, -84, 184, 84, 4), c(color), 0.5),
    path(
      repeat(5, i => box(i * 35 - 84, -74, 26, 66, 3)),
      c(shade(color, 0.22)),
    ),
    path([box(-98, -92, 196, 12, 4), box(-90, -200, 8, 116), box(82, -200, 8, 116)], c('#fff3e6')),
    group(0, -226, 1, shadow(box(-104, 0, 208, 34), 0.5), awning(208, 38, color)),
  );
const vending = (color = '#ff7f8f') =>
  all(
    foot(56),
    sheet(box(-48, -184, 96, 180, 6), c(color), 0.5),
    path(box(-48, -184, 14, 180, 6), c(shade(color, 0.3))),
    path(box(-38, -172, 76, 92, 4), now().lamps ? fade(['#f4f8ff', '#cfe0ff']) : c('#e6efff')),
    ['#ffb057', '#5fc7d8', '#ff7f9b', '#8fd08f', '#a98af0'].map((drink, k) =>
      path(
        [0, 1, 2].map(j => box(((k + j * 3) % 5) * 14.5 - 34, j * 29 - 168, 10, 20, 3)),
        c(drink),
      ),
    ),
    path([box(-36, -145, 72, 3), box(-36, -116, 72, 3)], c('#b9aee0')),
    path([box(-34, -36, 68, 20, 4), box(14, -70, 20, 24, 3)], c(shade(color, -0.4))),
    dots([[24, -62]], 3, '#6fffd0'),
    glow(0, -120, 150, 0.5, '#d9e6ff'),
  );
// A crate of fruit, and a board that stands on the pavement.
const crate = (color, seed = 1) => {
  const r = random(seed),
    fruit = repeat(12, i => [(i % 6) * 9 - 22.5 + r(-1, 1), -24 - Math.floor(i / 6) * 6]);
  return all(
    foot(32),
    dots(fruit, 6.4, c(color)),
    dots(
      fruit.map(([x, y]) => [x - 1.6, y - 2]),
      1.7,
      c(shade(color, 0.6)),
    ),
    path(box(-32, -24, 64, 24, 2), c('#d9a07a')),
    line('M-32 -12H32M-14 -24V0M14 -24V0', c('#a8685c'), 2),
  );
};
const boardStand = (color, sign) =>
  all(
    foot(24),
    line('M-20 0L-14 -78M20 0L14 -78', c('#b9775f'), 4),
    sheet(box(-22, -84, 44, 64, 3), c('#b9775f'), 0.3),
    path(box(-18, -80, 36, 56, 2), c(color)),
    sign,
  );

// ---- on the way
const suitcase = (color = '#5fb0c7') =>
  all(
    foot(34),
    line('M-10 -52V-62Q-10 -66 -6 -66H6Q10 -66 10 -62V-52', c('#6a4b78'), 4),
    sheet(box(-32, -52, 64, 50, 7), c(color), 0.3),
    path([box(-20, -52, 6, 50), box(14, -52, 6, 50)], c(shade(color, -0.3))),
    path(star(0, -28, 12), c('#ffe08f')),
  );
const bicycle = (color = '#5fc7c0') =>
  all(
    foot(70),
    line([oval(-46, -32, 31), oval(46, -32, 31)], c('#4a3f80'), 5),
    thread('M-46 -32L-20 -78L32 -78M-20 -78L0 -32H-46M0 -32L34 -82M46 -32L30 -92', c(color), 5),
    thread('M30 -92H42Q48 -92 46 -84M-20 -78L-23 -88', c('#4a3f80'), 4),
    path(box(-36, -94, 26, 7, 3.5), c('#b9775f')),
    path('M44 -88H74L69 -64H49Z', c('#d9a07a')),
    dots(
      [
        [52, -92],
        [60, -97],
        [68, -92],
      ],
      7,
      c('#ffb3c6'),
    ),
    dots(
      [
        [52, -92],
        [60, -97],
        [68, -92],
      ],
      2.4,
      c('#fff0b8'),
    ),
    dots([[0, -32]], 5, c('#4a3f80')),
  );

// ---- larger things
const waterTank = (color = '#c98a8f') =>
  all(
    line('M-60 0L-48 -120M60 0L48 -120M-56 -40L50 -100M56 -40L-50 -100', c('#6a4b78'), 7),
    path(box(-66, -126, 132, 9), c('#6a4b78')),
    path(box(-58, -232, 116, 106), fade([c(shade(color, 0.1)), c(shade(color, -0.35))], [0, 0, 1, 0])),
    line([repeat(6, i => `M${i * 16 - 40} -232v106`), 'M-58 -206h116M-58 -152h116'], c(shade(color, -0.35)), 2),
    path('M-68 -230L0 -276L68 -230Z', c(shade(color, -0.3))),
    path('M-68 -230L0 -276L-14 -230Z', c(shade(color, 0.12))),
  );
// An arched bridge of red wood, w wide.
function redBridge(w, color = '#f0707c') {
  const h = w * 0.2,
    arc = y => `M${n(-w / 2)} ${y}Q0 ${n(y - h * 2)} ${n(w / 2)} ${y}`;
  const posts = repeat(9, i => {
    const t = (i + 0.5) / 9;
    return [(t - 0.5) * w, -h * 4 * t * (1 - t) - 14, i % 4 ? 34 : 50];
  });
  return all(
    path(`${arc(-14)}V10H${n(w * 0.42)}Q0 ${n(-h * 1.5)} ${n(-w * 0.42)} 10H${n(-w / 2)}Z`, c(shade(color, -0.25))),
    line(arc(-14), c(shade(color, 0.2)), 9),
    line(
      posts.map(([x, y, l]) => `M${n(x)} ${n(y)}v${-l}`),
      c(color),
      7,
    ),
    line(arc(-46), c(color), 6),
    line(arc(-32), c(color), 3),
    dots(
      posts.filter(p => p[2] > 40).map(([x, y, l]) => [x, y - l]),
      6,
      c('#ffd98a'),
    ),
  );
}
// An open pavilion with a round roof.
const pavilion = (color = '#fff3ea', roof = '#8f9bf0') =>
  all(
    path(box(-96, -18, 192, 18, 3), c(shade(color, -0.2))),
    path(box(-84, -150, 168, 132), '#ffd9a8', `fill-opacity="${n(0.15 + now().lamps * 0.5, 2)}"`),
    glow(0, -100, 160, 0.8),
    path(
      [-84, -50, 42, 76].map(x => box(x, -150, 8, 134)),
      c(color),
    ),
    path([box(-80, -52, 38, 6), box(46, -52, 38, 6), repeat(8, i => box(i < 4 ? i * 9 - 76 : i * 9 + 14, -50, 3, 34))], c(color)),
    path('M-106 -146Q-70 -160 -50 -196Q-30 -226 0 -232Q30 -226 50 -196Q70 -160 106 -146Z', c(roof)),
    path('M-106 -146Q-70 -160 -50 -196Q-30 -226 0 -232Q-22 -200 -28 -146Z', c(shade(roof, 0.28))),
    path('M50 -196Q70 -160 106 -146H60Q52 -180 20 -226Q40 -216 50 -196Z', c(shade(roof, -0.2))),
    path(
      repeat(11, i => oval(i * 19.2 - 96, -145, 9.6, 7)),
      c(color),
    ),
    dots([[0, -238]], 7, c('#ffd98a')),
  );

module.exports = {
  star,
  awning,
  deckChair,
  bench,
  popcorn,
  cart,
  stall,
  vending,
  crate,
  boardStand,
  suitcase,
  bicycle,
  waterTank,
  redBridge,
  pavilion,
};
