// A waiting block: each piece brings the part of the slab and of the outline that its neighbours ask for.
const { f, mix, shapes, id, soft, ring } = require('./lib.js');
// [up left right down | upper left, upper right, lower left, lower right] of the 13 shapes, as they lie unturned
const SHAPES = [
  [0, 0, 0, 1],
  [1, 0, 0, 1],
  [1, 1, 0, 0, 1],
  [1, 1, 0, 0, 0],
  [1, 1, 0, 1, 1, 0, 1],
  [1, 0, 1, 1, 0, 1, 0, 0],
  [1, 0, 1, 1],
  [1, 1, 1, 1, 1, 1, 1, 1],
  [1, 1, 1, 1, 1, 1, 0, 1],
  [1, 1, 1, 1, 1, 1],
  [1, 1, 1, 1, 1, 0, 0, 1],
  [1, 1, 1, 1, 1],
  [1, 1, 1, 1],
].map(a => Array.from({ length: 8 }, (_, i) => !!a[i]));
const E = 63,
  R = 25,
  M = 64.7,
  W = 8;
function slab(n) {
  const [u, l, r, d] = n,
    y0 = u ? -M : -E,
    y1 = d ? M : E,
    x0 = l ? -M : -E,
    x1 = r ? M : E,
    q = (a, b) => (a || b ? 0 : R);
  const tl = q(u, l),
    tr = q(u, r),
    br = q(d, r),
    bl = q(d, l);
  return `M${x0 + tl} ${y0}H${x1 - tr}${tr ? `Q${x1} ${y0} ${x1} ${y0 + tr}` : ''}V${y1 - br}${br ? `Q${x1} ${y1} ${x1 - br} ${y1}` : ''}H${x0 + bl}${bl ? `Q${x0} ${y1} ${x0} ${y1 - bl}` : ''}V${y0 + tl}${tl ? `Q${x0} ${y0} ${x0 + tl} ${y0}` : ''}Z`;
}
function edge(n) {
  const [u, l, r, d, ul, ur, dl, dr] = n,
    s = [];
  if (!u) s.push(`M${l ? -M : -E + R} ${-E}H${r ? M : E - R}`);
  if (!d) s.push(`M${l ? -M : -E + R} ${E}H${r ? M : E - R}`);
  if (!l) s.push(`M${-E} ${u ? -M : -E + R}V${d ? M : E - R}`);
  if (!r) s.push(`M${E} ${u ? -M : -E + R}V${d ? M : E - R}`);
  for (const [a, b, x, y] of [
    [u, l, -1, -1],
    [u, r, 1, -1],
    [d, l, -1, 1],
    [d, r, 1, 1],
  ])
    if (!a && !b) s.push(`M${x * E} ${y * (E - R - 0.5)}V${y * (E - R)}Q${x * E} ${y * E} ${x * (E - R)} ${y * E}H${x * (E - R - 0.5)}`);
  const c = [
    [u && l && !ul, -1, -1],
    [u && r && !ur, 1, -1],
    [d && l && !dl, -1, 1],
    [d && r && !dr, 1, 1],
  ]
    .filter(v => v[0])
    .map(
      ([, x, y]) =>
        `M${x * (E - W / 2)} ${y * (M + 0.3)}V${y * (E - W / 2 + 3)}Q${x * (E - W / 2)} ${y * (E - W / 2)} ${x * (E - W / 2 + 3)} ${y * (E - W / 2)}H${x * (M + 0.3)}V${y * (M + 0.3)}Z`,
    )
    .join('');
  return [s.join(''), c];
}
// white, to be tinted; greys become shade
const fill = (n, c = '#fff') => {
  const k = id(),
    d = slab(n);
  return `<defs><clipPath id="s${k}"><path d="${d}"/></clipPath></defs><path d="${d}" fill="${c}"/><g clip-path="url(#s${k})"><path d="M-70-70H70V70H-70ZM-34-55Q-55-55-55-34V34Q-55 55-34 55H34Q55 55 55 34V-34Q55-55 34-55Z" fill-rule="evenodd" fill="#14142B" opacity=".13"/></g>`;
};
const outline = (n, c = '#fff') => {
  const [s, j] = edge(n);
  return `<path d="${s}" fill="none" stroke="${c}" stroke-width="${W}"/>${j ? `<path d="${j}" fill="${c}"/>` : ''}`;
};
const shine = `<path d="M-50-18V-32Q-50-50-32-50H32Q50-50 50-32V-18C30-30-30-30-50-18Z" fill="#fff" opacity=".32"/><path d="M-54 20V34Q-54 55-34 55H34Q54 55 54 34V20Q30 36 0 36T-54 20Z" fill="#14142B" opacity=".1"/>`;
// the sign on the slab: the sweet's own shape in cream
const SIGN = { sun: soft(ring(9, 54, 37), [7, 6]) };
function sign(c) {
  const k = id(),
    d = shapes[c.shape];
  return `<defs><linearGradient id="w${k}" x2="0" y2="1"><stop offset=".35" stop-color="#fff"/><stop offset="1" stop-color="${mix(c.glow, '#ffffff', 0.45)}"/></linearGradient></defs><g transform="translate(0 -2) scale(.77)"><path d="${d}" transform="translate(0 7)" fill="${c.seam}" stroke="${c.seam}" stroke-width="5" stroke-linejoin="round" opacity=".5"/><path d="${d}" fill="url(#w${k})" stroke="url(#w${k})" stroke-width="3" stroke-linejoin="round"/>${c.shape == 'sun' ? `<circle r="29" fill="none" stroke="${c.base}" stroke-width="6.500" opacity=".75"/>` : c.shape == 'gem' ? `<path d="M-27-1H27M0-40L-27-1 0 40 27-1Z" fill="none" stroke="${c.base}" stroke-width="5" stroke-linejoin="round" opacity=".55"/>` : ''}</g>`;
}
// which shape, how often turned (counter-clockwise), mirrored or not
function choose(n) {
  const [u, l, r, d, ul, ur, dl, dr] = n,
    c = u + l + r + d;
  if (c == 1) return [0, d ? 0 : r ? 1 : u ? 2 : 3];
  if (c == 2)
    return u && d
      ? [1, 0]
      : l && r
        ? [1, 1]
        : u && l
          ? [ul ? 2 : 3, 0]
          : d && l
            ? [dl ? 2 : 3, 1]
            : d && r
              ? [dr ? 2 : 3, 2]
              : [ur ? 2 : 3, 3];
  if (c == 3) {
    const [a, b, t] = !u
      ? [
          dl,
          dr,
          [
            [4, 1],
            [5, 3, 1],
            [5, 3],
            [6, 3],
          ],
        ]
      : !d
        ? [
            ul,
            ur,
            [
              [4, 3],
              [5, 1],
              [5, 1, 1],
              [6, 1],
            ],
          ]
        : !r
          ? [
              ul,
              dl,
              [
                [4, 0],
                [5, 2, 1],
                [5, 2],
                [6, 2],
              ],
            ]
          : [
              ur,
              dr,
              [
                [4, 2],
                [5, 0],
                [5, 0, 1],
                [6, 0],
              ],
            ];
    return t[a && b ? 0 : a ? 1 : b ? 2 : 3];
  }
  const m = +ul * 8 + +ur * 4 + +dl * 2 + +dr;
  return {
    15: [7, 0],
    13: [8, 0],
    14: [8, 1],
    11: [8, 2],
    7: [8, 3],
    12: [9, 0],
    10: [9, 1],
    3: [9, 2],
    5: [9, 3],
    9: [10, 0],
    6: [10, 1],
    8: [11, 0],
    2: [11, 1],
    1: [11, 2],
    4: [11, 3],
    0: [12, 0],
  }[m];
}
module.exports = { SHAPES, fill, outline, shine, sign, choose, slab, edge };
