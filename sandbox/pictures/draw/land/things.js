// Lamps, plants, pictures and other small things. Each stands at 0, 0 (or hangs from there) and is measured in
// centimetres, like everything in furniture.js, gear.js and street.js.
const {
  now,
  all,
  repeat,
  group,
  n,
  pt,
  ring,
  random,
  c,
  shade,
  lit,
  fade,
  box,
  oval,
  path,
  line,
  thread,
  dots,
  shadow,
  glow,
} = require('./pen.js');
const { leaf, crown } = require('./outside.js');

const metal = '#5a4b96';
// Where something stands on the floor.
const foot = w => [w, w * 0.72].map(r => path(oval(0, 0, r, r * 0.13), now().dark, 'fill-opacity=".22"')).join('');

// ---- lamps
const bulb = off => (now().lamps ? '#fff1c4' : c(off || '#f3e6dc')); // the colour of a lamp's glass
const window = off => (now().lamps ? fade(['#fff0c4', '#ffc488']) : c(off || '#cfe2ff')); // and of a lit pane
const lampPost = (h = 330) =>
  all(
    foot(26),
    path([`M-13 0L-7 ${n(-h * 0.16)}H7L13 0Z`, box(-3.5, -h * 0.9, 7, h * 0.9)], c(metal)),
    path(box(-3.5, -h * 0.9, 2.5, h * 0.8), c(shade(metal, 0.35))),
    glow(0, -h, 150, 0.9),
    path(`M-12 ${n(-h * 0.91)}H12L19 ${n(-h * 1.04)}H-19Z`, bulb()),
    path(`M-25 ${n(-h * 1.035)}Q0 ${n(-h * 1.11)} 25 ${n(-h * 1.035)}Z`, c(metal)),
    path([box(-15, -h * 0.92, 30, 7, 3), oval(0, -h * 1.085, 4)], c(metal)),
  );
// A lamp that hangs `drop` below the ceiling.
const pendant = (drop, color = '#ff9a8a') =>
  all(
    line(`M0 0V${drop - 27}`, c('#4b3d86'), 2),
    glow(0, drop + 4, 150),
    path(oval(0, drop, 9), bulb()),
    group(
      0,
      drop,
      1,
      path(
        'M-23 0C-23 -23 -9 -29 0 -29S23 -23 23 0Z',
        lit(0.5, () => fade([c(shade(color, -0.15)), c(shade(color, 0.12))])),
      ),
      path('M-16 -4C-16 -18 -9 -23 -4 -25C-10 -18 -10 -11 -10 -4Z', '#fff', 'fill-opacity=".3"'),
    ),
  );
const floorLamp = (h = 165, color = '#ffd9a0') =>
  all(
    foot(24),
    path(oval(0, -2, 19, 4), c('#c98a5b')),
    path(box(-2, -h, 4, h), c('#e0a06a')),
    glow(0, -h, 210),
    path(`M-19 ${-h - 22}H19L32 ${-h + 24}H-32Z`, now().lamps ? fade(['#ffe7b4', '#ffb568']) : c(color)),
    path(`M-19 ${-h - 22}H-6L-12 ${-h + 24}H-32Z`, '#fff', 'fill-opacity=".25"'),
  );
const deskLamp = (color = '#5fc7b4') =>
  all(
    path(box(-13, -4, 26, 4, 2), c(color)),
    thread('M-4 -4L-16 -30L8 -50', c(shade(color, -0.15)), 3.4),
    glow(18, -42, 90),
    path('M2 -58L18 -54Q31 -48 30 -36L4 -44Q-2 -52 2 -58Z', c(color)),
    path(oval(18, -39, 7, 3), bulb()),
  );
// A string of `count` bulbs between two points.
function bulbs(x0, y0, x1, y1, sag, count, size, colors = ['#fff1c9']) {
  const [mx, my] = [(x0 + x1) / 2, (y0 + y1) / 2 + sag * 2];
  const at = t => [x0 * (1 - t) ** 2 + 2 * mx * t * (1 - t) + x1 * t * t, y0 * (1 - t) ** 2 + 2 * my * t * (1 - t) + y1 * t * t];
  const points = repeat(count - 1, i => at((i + 1) / count));
  return all(
    line(`M${pt([x0, y0])}Q${pt([mx, my])} ${pt([x1, y1])}`, c('#4b3d86'), size * 0.2),
    points.map(([x, y]) => glow(x, y + size, size * 4.2, 0.9)),
    line(
      points.map(p => `M${pt(p)}v${n(size * 0.6)}`),
      c('#4b3d86'),
      size * 0.5,
    ),
    colors.map((color, j) => {
      const some = points.filter((_, i) => i % colors.length == j).map(([x, y]) => [x, y + size * 1.15]);
      return dots(some, size * 0.68, now().lamps ? color : c(shade(color, -0.06)));
    }),
  );
}

// ---- plants
function potPlant(h, { pot = '#e58a8f', color = '#3fae94', seed = 1 } = {}) {
  const r = random(seed),
    p = h * 0.3,
    w = h * 0.17;
  const leaves = repeat(9, i => [(i / 8 - 0.5) * 170, i]).sort((a, b) => Math.abs(b[0]) - Math.abs(a[0]));
  const part = (x0, x1, x2, x3) => `M${n(x0)} ${n(-p)}H${n(x1)}L${n(x2)} 0H${n(x3)}Z`;
  return all(
    foot(w * 1.5),
    leaves.map(([a, i]) => {
      const long = h * (0.72 - Math.abs(a) * 0.0022) * r(0.9, 1.05);
      return leaf(a * 0.03, -p * 0.96, long, a * 0.8, shade(color, (i % 3) * 0.1 - 0.12), 0.17);
    }),
    path(part(-w, w, w * 0.72, -w * 0.72), c(pot)),
    path(part(w * 0.3, w, w * 0.72, w * 0.2), c(shade(pot, -0.2))),
    path(box(-w * 1.1, -p - h * 0.02, w * 2.2, h * 0.055, h * 0.015), c(shade(pot, 0.15))),
  );
}
function hangingPlant(drop, seed = 1, color = '#4fae8c') {
  const r = random(seed);
  const trail = i => {
    const x = (i - 4) * 5,
      l = r(24, 66);
    const leaves = repeat(Math.round(l / 8), j => [x + x * 0.45 * Math.min(1, (j * 8) / l + 0.2) + (j % 2 ? 3 : -3), drop + j * 8 + 4]);
    return (
      line(`M${x} ${drop}q${n(x * 0.5)} ${n(l * 0.3)} ${n(x * 0.4)} ${n(l)}`, c(shade(color, -0.2)), 1.6) +
      dots(leaves, 4, c(shade(color, (i % 3) * 0.12 - 0.1)))
    );
  };
  return all(
    line(`M0 0L-14 ${drop}M0 0L14 ${drop}`, c('#4b3d86'), 1.4),
    repeat(9, trail),
    path(`M-17 ${drop - 6}H17Q17 ${drop + 16} 0 ${drop + 16}T-17 ${drop - 6}Z`, c('#f6e7d8')),
    path(crown(0, drop - 10, 38, 20, seed, 9), c(color)),
  );
}
function flowers(w, h, colors, seed = 1) {
  const r = random(seed),
    heads = repeat(Math.round(w / 7), () => [r(-w / 2, w / 2), -r(h * 0.4, h)]);
  return all(
    line(
      heads.map(([x, y]) => `M${n(x)} 2L${pt([x + r(-3, 3), y])}`),
      c('#3f9f7f'),
      2.2,
    ),
    colors.map((color, j) =>
      dots(
        heads.filter((_, i) => i % colors.length == j),
        4.2,
        c(color),
      ),
    ),
    dots(heads, 1.5, c('#fff2c0')),
  );
}

// ---- the cat that is somewhere in every place: by day it sleeps
function cat(color = '#6d6294') {
  const { name } = now(),
    coat = c(color),
    dark = c(shade(color, -0.25));
  if (name == 'day')
    return all(
      path('M-26 0C-32 -16 -14 -25 4 -24C24 -23 32 -12 27 0Z', coat),
      path('M-33 -2C-35 -14 -27 -18 -19 -17C-10 -16 -8 -8 -10 0H-31Z', coat),
      path('M-33 -10L-31 -23L-23 -17ZM-18 -17L-9 -21L-11 -9Z', coat),
      thread('M26 -3C20 4 -4 4 -12 -1', dark, 5.5),
      thread('M-29 -8q2.5 2 5 0M-20 -8q2.5 2 5 0', c('#2b2050'), 1.2),
    );
  return all(
    thread('M16 -4C38 0 38 -22 28 -30', dark, 6),
    path('M-15 0C-20 -20 -12 -36 0 -38C16 -35 24 -16 18 0Z', coat),
    path('M4 0C0 -14 6 -30 12 -32C22 -24 22 -10 18 0Z', dark),
    path('M-20 -46C-20 -56 -12 -60 -4 -60S12 -56 12 -46S4 -34 -4 -34S-20 -37 -20 -46Z', coat),
    path('M-19 -49L-19 -67L-8 -58ZM11 -49L0 -58L11 -67Z', coat),
    dots(
      [
        [-10, -47],
        [2, -47],
      ],
      2.7,
      name == 'night' ? '#ffe27a' : c('#fff0b0'),
    ),
    line('M-10 -49v4M2 -49v4', c('#241a44'), 1.1),
    path('M-6 -42h4l-2 2.5Z', c('#ff9ab0')),
  );
}

// A small bird that looks to the right.
const bird = color =>
  all(
    path('M-22 -8L-8 -12C-6 -20 0 -24 6 -24C14 -24 17 -18 16 -12C14 -2 4 1 -4 0C-10 -1 -13 -4 -14 -6Z', c(color)),
    path('M-14 -7Q-2 -12 6 -6Q0 0 -6 -0.5Q-12 -2 -14 -7Z', c(shade(color, -0.3))),
    path('M16 -18L22 -15L16 -13Z', c('#ff9a4f')),
    dots([[10, -18]], 1.5, c('#2b2050')),
  );

// ---- the clock tells the picture's hour
function clock(r = 16) {
  const [h, m] = now().clock,
    hand = (part, long) => 'M0 0L' + pt(ring(1, long, 0, 0, part)[0]);
  return all(
    shadow(oval(0, 0, r), r / 30),
    path(oval(0, 0, r), c('#4b3d86')),
    path(oval(0, 0, r * 0.85), c('#fff6e6')),
    dots(ring(12, r * 0.7), r * 0.04, c('#8a7fc0')),
    thread(hand((h + m / 60) / 12, r * 0.45), c('#3a2a6b'), r * 0.13),
    thread(hand(m / 60, r * 0.66), c('#3a2a6b'), r * 0.08),
    dots([[0, 0]], r * 0.09, c('#ff6f8f')),
  );
}

// ---- pictures for walls, 60 x 84, hanging from the middle of their upper edge; a and b are their colours
const wave = y => `M-30 ${y}Q-22 ${y - 10} -15 ${y}Q-8 ${y + 10} 0 ${y}Q8 ${y - 10} 15 ${y}Q22 ${y + 10} 30 ${y}V84H-30Z`;
const motifs = {
  moon: (a, b) =>
    path(oval(8, 26, 15), b) +
    path('M-30 58Q-12 44 4 53Q17 60 30 50V84H-30Z', a) +
    dots(
      [
        [-18, 14],
        [-10, 32],
        [-20, 40],
      ],
      1.4,
      b,
    ),
  star: (a, b) => path('M0 10L7 29L27 30L11 42L17 61L0 50L-17 61L-11 42L-27 30L-7 29Z', b) + path(box(-20, 69, 40, 4, 2), a),
  hill: (a, b) => path(oval(0, 34, 17), b) + path('M-30 62L-12 34L2 56L12 42L30 66V84H-30Z', a),
  house: (a, b) => path('M-17 44L0 26L17 44V66H-17Z', a) + path([box(-5, 50, 10, 16), oval(17, 18, 5)], b),
  wave: (a, b) => path(oval(9, 20, 9), b) + path(wave(42), a) + path(wave(55), b) + path(wave(68), a),
  cup: (a, b) =>
    path('M-16 36H12V48Q12 62 -2 62T-16 48Z', a) +
    line('M12 41q9 0 8 7t-10 6', a, 3.4) +
    thread('M-8 30q-4 -6 0 -11M3 30q-4 -6 0 -11', b, 2.6),
  reel: (a, b) => path(oval(0, 36, 21), a) + dots(ring(5, 12, 0, 36), 4.6, b) + dots([[0, 36]], 2.4, b) + path(box(-20, 67, 40, 4, 2), b),
  note: (a, b) =>
    path([box(-12, 22, 24, 5), box(-12, 22, 3.5, 34), box(9, 22, 3.5, 30)], a) +
    path([oval(-15, 57, 6.5, 5), oval(6, 53, 6.5, 5)], a) +
    path(box(-16, 71, 32, 4, 2), b),
};
const poster = (motif, ground, a = '#5a3fa6', b = '#fff6e0') =>
  all(shadow(box(-30, 0, 60, 84), 0.22), path(box(-30, 0, 60, 84), c(ground)), motifs[motif](c(a), c(b)));

module.exports = {
  metal,
  foot,
  bulb,
  window,
  lampPost,
  pendant,
  floorLamp,
  deskLamp,
  bulbs,
  potPlant,
  hangingPlant,
  flowers,
  cat,
  bird,
  clock,
  poster,
};
