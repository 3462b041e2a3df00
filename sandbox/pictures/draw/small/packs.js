// What the crystal shop sells, on one table: 320 x 180 each, the ground is part of the cell. Crystals come like popcorn: the more, the larger the box.
const { svg, f, mix, rnd, lin, rad, p, line, g, clip, rr, circle, star, spark, gem } = require('./things');
const { raw } = require('./items');
const item = (id, x, y, s, a = 0) => g(`translate(${x} ${y}) rotate(${a}) scale(${s}) translate(-64 -64)`, raw[id]());
// A heap: a rounded hill over `base`; most of them blue (paid), some pink (free)
function heap(x, base, w, h, n, size, seed, pink = 0.3) {
  const r = rnd(seed),
    all = [];
  for (let i = 0; i < n; i++) {
    const u = r(-1, 1),
      v = r();
    const top = Math.sqrt(Math.max(0, 1 - u * u * 0.92));
    all.push([x + u * w * (1 - v * 0.12), base - v * h * top, size * r(0.82, 1.18), r(-46, 46), r() < pink ? 'pink' : 'blue']);
  }
  return all
    .sort((a, b) => a[1] - b[1])
    .map(a => gem(...a))
    .join('');
}
const shadow = (x, y, w, o = 0.5) => `<ellipse cx="${x}" cy="${y}" rx="${w}" ry="${f(w * 0.11)}" fill="#0A0628" opacity="${o}"/>`;
const glow = (x, y, r, c = '#B98CFF', o = 0.55) =>
  `<ellipse cx="${x}" cy="90" rx="${Math.min(r * 1.15, 158)}" ry="${Math.min(r, 89)}" fill="${rad([
    [0, c, o],
    [0.55, c, o * 0.35],
    [1, c, 0],
  ])}"/>`;
const sparks = a => a.map(([x, y, r, c]) => p(spark(x, y, r), c || '#fff')).join('');
// Striped paper, wider at the top
const box = (x, y, w, h, a, b, n = 7, lean = 0.14) => {
  const t = w / 2,
    u = (w / 2) * (1 - lean),
    d = `M${x - t} ${y}H${x + t}L${x + u} ${y + h}H${x - u}Z`;
  let s = '';
  for (let i = 0; i < n; i++)
    if (i % 2 == 0) {
      const q = k => -1 + (2 * k) / n;
      s += p(`M${f(x + q(i) * t)} ${y}H${f(x + q(i + 1) * t)}L${f(x + q(i + 1) * u)} ${y + h}H${f(x + q(i) * u)}Z`, a);
    }
  return (
    p(d, b) +
    clip(
      d,
      s +
        p(`M${x + t * 0.3} ${y}H${x + t + 4}V${y + h}H${x + t * 0.12}Z`, '#2B1F5C', 'opacity=".16"') +
        p(`M${x - t} ${y}H${x + t}V${y + 9}H${x - t}Z`, '#2B1F5C', 'opacity=".14"'),
    )
  );
};
const badge = (x, y, r, c) => p(circle(x, y, r), '#fff') + p(circle(x, y, r - 3), c) + p(star(x, y + 0.5, r * 0.52, 0.48), '#FFE38A');
const packs = {
  1: () =>
    glow(160, 92, 110) +
    shadow(160, 146, 78) +
    gem(104, 118, 0.44, -24, 'blue') +
    gem(160, 92, 0.92, -6, 'blue') +
    gem(220, 116, 0.5, 20, 'blue') +
    sparks([
      [208, 52, 11],
      [98, 70, 8],
    ]),
  2: () =>
    glow(160, 88, 120) +
    shadow(164, 152, 86) +
    heap(160, 86, 46, 34, 12, 0.4, 5, 0.25) +
    box(160, 78, 104, 72, '#FF6FA8', '#FFF6FB', 7) +
    badge(160, 114, 19, '#FF6FA8') +
    gem(82, 132, 0.36, -28, 'blue') +
    gem(240, 136, 0.32, 24, 'pink') +
    sparks([
      [222, 50, 11],
      [104, 60, 8],
    ]),
  3: () =>
    glow(160, 84, 135) +
    shadow(162, 160, 104) +
    heap(160, 70, 66, 50, 26, 0.42, 11, 0.28) +
    box(160, 62, 142, 94, '#FF5C8A', '#FFF6FB', 9) +
    badge(160, 110, 25, '#FF5C8A') +
    gem(66, 142, 0.4, -30, 'blue') +
    gem(254, 142, 0.42, 26, 'blue') +
    gem(236, 154, 0.28, -12, 'pink') +
    sparks([
      [244, 40, 13],
      [78, 50, 9],
      [268, 86, 7],
    ]),
  4: () => {
    const d = 'M74 74H246V134A86 20 0 0 1 74 134Z';
    return (
      glow(160, 84, 150, '#C58CFF', 0.6) +
      shadow(160, 166, 118) +
      g(
        'rotate(-20 268 120)',
        p(circle(270, 120, 40), '#4A3BA8') +
          p(circle(270, 120, 40), 'none', 'stroke="#B9A9FF" stroke-width="4"') +
          p(circle(270, 120, 8), '#B9A9FF') +
          [0, 72, 144, 216, 288].map(a => g(`rotate(${a} 270 120)`, p(circle(270, 96, 9), '#2B1F6B'))).join(''),
      ) +
      heap(160, 78, 82, 56, 46, 0.42, 23, 0.26) +
      p(d, lin(['#8E7BFF', '#5A48BF', '#3B2C98'])) +
      clip(
        d,
        p('M196 70H250V160H184Z', '#150d45', 'opacity=".3"') +
          p('M92 76V148', 'none', 'stroke="#fff" stroke-width="10" opacity=".22"') +
          p('M74 96Q160 124 246 96V106Q160 134 74 106Z', '#FFD76A'),
      ) +
      p('M74 74A86 16 0 0 0 246 74L246 82A86 16 0 0 1 74 82Z', '#C9BCFF') +
      badge(160, 124, 21, '#FF6FA8') +
      gem(54, 150, 0.42, -26, 'blue') +
      gem(84, 162, 0.28, 14, 'pink') +
      sparks([
        [250, 26, 14],
        [62, 44, 11],
        [160, 8, 8],
        [296, 62, 8],
      ])
    );
  },
  5: () => {
    const b = 'M58 86H262V150Q262 162 250 162H70Q58 162 58 150Z',
      l = 'M66 78L82 18Q85 8 96 8H224Q235 8 238 18L254 78Z';
    return (
      glow(160, 78, 165, '#FFD98A', 0.6) +
      shadow(160, 170, 132, 0.6) +
      p(l, lin(['#7A3F1C', '#4A2338'])) +
      p('M76 74L91 24Q93 18 100 18H220Q227 18 229 24L244 74Z', lin(['#FFD98A', '#FF9A6B', '#D9486B'])) +
      glow(160, 60, 80, '#FFF6D0', 0.9) +
      heap(160, 88, 94, 58, 62, 0.42, 31, 0.3) +
      p(b, lin(['#B5622E', '#7A3A2C'])) +
      clip(b, p('M216 80H270V170H206Z', '#2B0F2C', 'opacity=".28"') + line('M58 112H262M58 138H262', '#4A2030', 3, 'opacity=".6"')) +
      p('M52 82H268V98H52Z', lin(['#FFE9A0', '#F0A030'])) +
      p('M72 84H88V162H72ZM232 84H248V162H232Z', lin(['#FFE9A0', '#E8901F'])) +
      p(rr(142, 88, 36, 40, 8), lin(['#FFF3B8', '#F2A030'])) +
      p(star(160, 108, 12, 0.48), '#B0457A') +
      gem(34, 152, 0.44, -24, 'blue') +
      gem(288, 150, 0.46, 26, 'pink') +
      gem(60, 166, 0.28, 10, 'blue') +
      sparks([
        [264, 22, 16],
        [50, 38, 13],
        [160, 2, 7],
        [296, 80, 9],
        [26, 98, 8],
      ])
    );
  },
  11: () =>
    glow(160, 84, 135, '#8CA8FF', 0.55) +
    shadow(160, 158, 116) +
    item(4, 84, 70, 0.98, -16) +
    item(4, 112, 60, 0.98, 2) +
    item(7, 230, 82, 1.06, 6) +
    gem(152, 116, 0.62, -10, 'blue') +
    gem(196, 136, 0.42, 18, 'blue') +
    gem(112, 142, 0.38, -26, 'blue') +
    sparks([
      [160, 30, 12],
      [276, 30, 10],
      [40, 120, 8],
    ]),
  12: () =>
    glow(160, 82, 150, '#FFB36B', 0.55) +
    shadow(160, 160, 112) +
    gem(70, 124, 0.6, -24, 'blue') +
    gem(250, 122, 0.62, 22, 'blue') +
    item(311, 160, 80, 1.42, 0) +
    gem(106, 148, 0.42, 12, 'blue') +
    gem(212, 148, 0.4, -16, 'blue') +
    gem(160, 150, 0.5, 0, 'blue') +
    sparks([
      [282, 92, 12],
      [52, 56, 11],
    ]),
  21: () => {
    const d = 'M92 70C70 96 74 162 112 162H208C246 162 250 96 228 70Z';
    return (
      glow(160, 84, 150, '#FF8FB0', 0.5) +
      shadow(160, 168, 108) +
      item(7, 112, 52, 0.78, -18) +
      item(4, 204, 42, 0.84, 16) +
      heap(160, 72, 50, 26, 13, 0.4, 7, 0.15) +
      p(d, lin(['#FF6B6B', '#D92F55', '#A81C4A'])) +
      clip(
        d,
        [
          [104, 92],
          [146, 88],
          [188, 88],
          [226, 96],
          [90, 126],
          [230, 130],
          [112, 156],
          [208, 156],
        ]
          .map(([x, y]) => p(circle(x, y, 9), '#FFD76A', 'opacity=".5"'))
          .join('') + p('M204 60H260V170H184Q222 120 204 60Z', '#4A0F3C', 'opacity=".28"'),
      ) +
      p('M88 64Q160 88 232 64L228 78Q160 102 92 78Z', lin(['#FFF0A8', '#F2A93B'])) +
      p(circle(160, 124, 28), '#FFF8EA') +
      `<text x="160" y="136" text-anchor="middle" font-family="Noto Sans CJK JP" font-weight="900" font-size="34" fill="#D92F55">福</text>` +
      gem(66, 150, 0.4, -24, 'blue') +
      gem(254, 150, 0.42, 24, 'blue') +
      sparks([
        [278, 104, 12],
        [48, 84, 10],
      ])
    );
  },
  22: () =>
    glow(160, 84, 140, '#8FC8FF', 0.55) +
    shadow(160, 162, 112) +
    item(36, 86, 74, 1.04, -10) +
    item(19, 206, 74, 1.12, 10) +
    item(19, 166, 86, 1.12, -4) +
    gem(108, 140, 0.46, -14, 'blue') +
    gem(224, 144, 0.46, 18, 'blue') +
    gem(72, 148, 0.34, 20, 'blue') +
    sparks([
      [278, 100, 12],
      [40, 120, 9],
    ]),
};
/// The largest ones reach over the edge with their sparks and shadows, and stand a little smaller.
const room = { 4: 0.95, 5: 0.94 };
const fit = (k, s) => (room[k] ? g(`translate(160 90) scale(${room[k]}) translate(-160 ${k === '5' ? -90 : -88})`, s) : s);
module.exports = Object.fromEntries(Object.entries(packs).map(([k, v]) => ['purchase_product_' + k, () => svg(320, 180, fit(k, v()))]));
