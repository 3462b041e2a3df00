// What lies outside: sky, sun and moon, clouds, towns, trees, water.
const { now, all, repeat, group, n, pt, random, c, shade, mix, fade, round, box, oval, path, line, dots, near } = require('./pen.js');

// Sky in a box; its colours run from `top` down to the horizon.
function sky(x, y, w, top, horizon, seed = 3) {
  const { sky, stars } = now(),
    r = random(seed);
  const some = () => repeat(Math.round(w / 45), () => [x + r(w), y + r() * r() * (horizon - y) * 0.9]);
  return all(
    path(
      box(x, y, w, horizon - y + 160),
      fade(
        [
          [sky[0], 1, 0],
          [sky[1], 1, 0.42],
          [sky[2], 1, 0.78],
          [sky[3], 1, 1],
        ],
        [0, top, 0, horizon],
        true,
      ),
    ),
    stars &&
      [
        [1, 0.5],
        [1.6, 0.7],
        [2.2, 0.95],
      ].map(([size, opacity]) => dots(some(), size, '#fff', `stroke-opacity="${n(opacity * stars, 2)}"`)),
  );
}

// Sun or moon: rings of paper, the brightest in the middle.
function disc(x, height, r) {
  const [light, edge] = now().disc,
    y = height + r * now().sunk;
  const craters = [
    [0.42, -0.3, 0.16],
    [0.5, 0.2, 0.09],
    [-0.5, 0.34, 0.17],
    [-0.62, -0.1, 0.07],
    [0.12, 0.62, 0.1],
  ];
  return all(
    path(
      oval(x, y, r * 2.5),
      round([
        [edge, 0.75, 0.3],
        [edge, 0.25, 0.52],
        [edge, 0.07, 0.76],
        [edge, 0],
      ]),
    ),
    path(oval(x, y, r * 1.32), edge, 'fill-opacity=".2"'),
    path(oval(x, y, r * 1.15), edge, 'fill-opacity=".35"'),
    path(oval(x, y, r), fade([light, edge], [0.2, 0, 0.8, 1])),
    now().name == 'night' &&
      path(
        craters.map(([a, b, q]) => oval(x + a * r, y + b * r, q * r)),
        '#e0a3c6',
        'fill-opacity=".4"',
      ),
  );
}

function cloud(x, y, w, k = 1) {
  const h = w * 0.2;
  const bumps = [
    [0.3, 0.72, 0.72],
    [0.53, 0.98, 0.98],
    [0.76, 0.6, 0.55],
  ];
  return path(
    [box(x, y - h * 0.7, w, h * 0.7, h * 0.35), bumps.map(([a, b, q]) => oval(x + w * a, y - h * b, h * q))],
    fade(now().cloud),
    `fill-opacity="${k}"`,
  );
}

// A row of houses standing on `base`. `tall` tells how high they are at a given x; `pane` is a window's height;
// what lies between the two x of `hidden` needs no windows.
function town(x0, x1, base, { seed = 1, wide = [50, 110], tall = () => 200, color = '#7a6bc8', far = 0.4, pane = 15, hidden = [0, 0] }) {
  const r = random(seed),
    { panes, lit } = now(),
    step = Math.round(pane * 1.5),
    glass = Math.round(pane * 0.8);
  const walls = ['', ''],
    rows = [],
    bright = [];
  for (let x = x0, i = 0; x < x1; i++) {
    const w = r(...wide),
      h = tall(x + w / 2) * r(0.65, 1.15),
      y = base - h,
      k = r();
    const roof =
      k < 0.15
        ? `L${pt([x + w / 2, y - w * 0.3])}L${pt([x + w, y])}`
        : k < 0.3
          ? `H${n(x + w * 0.2)}V${n(y - 22)}H${n(x + w * 0.6)}V${n(y)}H${n(x + w)}`
          : k < 0.38
            ? `H${n(x + w * 0.46)}V${n(y - 55)}H${n(x + w * 0.5)}V${n(y)}H${n(x + w)}`
            : `H${n(x + w)}`;
    walls[i % 2] += `M${pt([x, base + 40])}V${n(y)}${roof}V${base + 40}Z`;
    const count = Math.floor((w - pane * 0.5) / step),
      left = Math.round(x + (w - count * step + step - glass) / 2);
    if (x < hidden[0] || x + w > hidden[1])
      for (let b = Math.round(y + pane * 1.2); b < base - pane; b += step) {
        rows.push(`M${left} ${b}h${(count - 1) * step + glass}`);
        for (let a = 0; a < count; a++) if (r() < lit) bright.push(`M${left + a * step} ${b}h${glass}`);
      }
    x += w;
  }
  const foot = c(shade(color, 0.12), Math.min(1, far + 0.3)),
    dark = mix(c(color, far), panes[1], 0.4 - far * 0.3);
  return all(
    walls.map((d, i) => path(d, fade([c(shade(color, i * -0.1), far), foot], [0, base - 300, 0, base], true))),
    line(rows, dark, pane * 0.7, `stroke-dasharray="${glass} ${step - glass}"`),
    line(bright, mix(panes[0], now().far, far * 0.4), pane * 0.7),
  );
}
// A whole town in two rows, lower around `x`, so that the sky stays open there.
function city(x0, x1, base, { x = 1050, seed = 1, low = 90, rise = 0.22, pane = 16, far = 0, hidden } = {}) {
  const tall = q => low + Math.abs(q - x) * rise;
  const back = { seed, far: 0.6 + far, wide: [pane * 4, pane * 7], tall: q => tall(q) * 1.5, pane: pane * 0.8, hidden };
  const front = { seed: seed + 5, far: 0.28 + far, wide: [pane * 5, pane * 9], tall, pane, color: '#6a58b8', hidden };
  return town(x0, x1, base, back) + town(x0, x1, base, front);
}

// ---- plants
// The outline of leaves: round lobes about an oval.
function crown(x, y, w, h, seed = 1, lobe = w / 5) {
  const r = random(seed),
    m = Math.max(5, Math.round(((w + h) * 1.57) / lobe));
  const points = repeat(m, i => {
    const t = ((i + r(-0.25, 0.25)) / m) * 2 * Math.PI,
      k = r(0.86, 1.08);
    return [x + (Math.cos(t) * w * k) / 2, y + (Math.sin(t) * h * k) / 2];
  });
  const arc = (p, i) => {
    const q = points[(i + m - 1) % m],
      s = Math.round(Math.hypot(p[0] - q[0], p[1] - q[1]) * 0.56);
    return `A${s} ${s} 0 0 1 ${pt(p)}`;
  };
  return 'M' + pt(points[m - 1]) + all(points.map(arc)) + 'Z';
}
// A leafy tree of height h: sheets of paper, the light ones towards the sky. Its foot is at 0, 0.
function tree(h, { color = '#4fae8c', far = 0, seed = 1, trunk = '#8a5a6e', wide = 0.75 } = {}) {
  const r = random(seed),
    w = h * wide,
    a = r(-0.08, 0.08),
    b = r(0.9, 1.1);
  const q = h * 0.01;
  const leaves = (x, y, k, light, i) => path(crown(x * w, -y * h, w * k, h * 0.62 * k, seed + i, w * 0.24), c(shade(color, light), far));
  return all(
    path(`M${n(-4 * q)} 0Q${pt([-q, -20 * q])} ${pt([-2 * q, -50 * q])}H${n(2 * q)}Q${pt([q, -20 * q])} ${n(4 * q)} 0Z`, c(trunk, far)),
    leaves(0.02 + a, 0.58, 0.96, -0.3, 0),
    leaves(0.2 * b, 0.5, 0.56, -0.12, 1),
    leaves(-0.16 * b, 0.62, 0.66, 0, 2),
    leaves(a + 0.06, 0.76, 0.48, 0.08, 3),
    leaves(-0.18 + a, 0.76, 0.3, 0.24, 4),
  );
}
// One large leaf in two shades, from its stalk at x, y.
function leaf(x, y, long, angle, color, wide = 0.2) {
  const a = (angle * Math.PI) / 180,
    [s, k] = [Math.sin(a), -Math.cos(a)];
  const at = (u, v) => pt([x + s * u - k * v, y + k * u + s * v]);
  const half = v => `M${at(0, 0)}C${at(long * 0.25, v)} ${at(long * 0.7, v)} ${at(long, 0)}Z`;
  return path(half(long * wide * 1.3), c(color)) + path(half(-long * wide * 1.3), c(shade(color, -0.25)));
}

// A twig that hangs into the picture from above, near to us and so out of focus; `k` is its side.
const twig = (x, y, k, color = '#3f9f86', seed = 2) => {
  const r = random(seed);
  return near(
    group(
      x,
      y,
      [k * 1.25, 1.25],
      line('M-300 -150Q60 -70 300 130', c(shade(color, -0.45)), 8),
      repeat(17, i => {
        const t = i / 16,
          a = 115 + (i % 2 ? 1 : -1) * r(25, 62);
        return leaf(390 * t - 90, 175 * t * t + 20 * t - 72, r(80, 135), a, shade(color, r(-0.3, -0.05)), 0.2);
      }),
    ),
  );
};

// ---- water and what swims on it
const water = (y, h) => path(box(0, y, 2100, h), fade([now().sky[3], now().sky[2], now().sky[1]]));
// The way of light that sun or moon lay on the water.
function shine(x, y, end, w, seed = 1) {
  const r = random(seed),
    bars = [];
  for (let b = y; b < end; b += r(9, 15)) {
    const half = w * (0.5 + (0.7 * (b - y)) / (end - y)) * r(0.5, 1),
      x0 = x + r(-14, 14);
    bars.push(`M${Math.round(x0 - half)} ${Math.round(b)}h${Math.round(half * 2)}`);
  }
  return line(bars, now().disc[0], 5, 'stroke-linecap="round" stroke-opacity=".6"');
}
function ripples(x0, x1, y0, y1, count, seed = 2) {
  const r = random(seed);
  const one = () => {
    const y = r(y0, y1);
    return `M${Math.round(r(x0, x1))} ${Math.round(y)}h${Math.round(r(16, 30) + (y - y0) * 0.2)}`;
  };
  return line(repeat(count, one), c('#ffffff', 0.3), 3, 'stroke-linecap="round" stroke-opacity=".35"');
}
const duck = (color = '#fff6e6') =>
  all(
    path('M-20 0C-26 -12 -14 -14 -8 -12C0 -9 2 -12 4 -18C2 -30 18 -32 19 -22C20 -14 22 -10 20 -4Q18 4 0 4T-20 0Z', c(color)),
    path('M-20 0Q-4 -2 2 -9Q10 -2 20 -4Q18 4 0 4T-20 0Z', c(shade(color, -0.2))),
    path('M18 -24L28 -20L18 -18Z', c('#ffa04f')),
    dots([[13, -23]], 1.6, c('#3a2a6b')),
    line('M-22 5h44', '#fff', 1.6, 'stroke-opacity=".5"'),
  );
const lily = (w, flower) =>
  group(
    0,
    0,
    w / 100,
    path('M0 0L50 -5A50 16 0 1 0 46 7Z', c('#58b98c')),
    flower && path('M0 -4Q-32 -16 -20 -24Q-12 -16 0 -4ZM0 -4Q-10 -16 0 -30Q10 -16 0 -4ZM0 -4Q12 -16 20 -24Q32 -16 0 -4Z', c(flower)),
  );
const boat = (color = '#ff8a7a') =>
  all(
    line('M0 -4V-96', c('#b9775f'), 4),
    path('M-4 -92V-22H-46Q-34 -60 -4 -92Z', c('#fff6ea')),
    path('M5 -84Q34 -56 38 -22H5Z', c('#ffd9c4')),
    path('M4 -96L24 -90L4 -84Z', c('#8fa8ff')),
    path('M-58 -14H56Q46 10 30 12H-34Q-50 10 -58 -14Z', c(color)),
    path('M-58 -14H56L53 -6H-55Z', c('#fff6ea')),
    line('M-62 15H64', '#fff', 3, 'stroke-opacity=".6" stroke-linecap="round"'),
  );

module.exports = { sky, disc, cloud, town, city, crown, tree, leaf, twig, water, shine, ripples, duck, lily, boat };
