// Items and packs, cut from paper: flat planes, two shades and one light. node draw/small/things.js draws all of them.
const fs = require('fs'),
  path = require('path');
let n = 0,
  defs = '';
const f = v => (+v).toFixed(1).replace(/\.0$/, '');
const hx = x => [1, 3, 5].map(i => parseInt(x.slice(i, i + 2), 16));
const mix = (a, b, t) => {
  const A = hx(a),
    B = hx(b);
  return (
    '#' +
    A.map((v, i) =>
      Math.round(v + (B[i] - v) * t)
        .toString(16)
        .padStart(2, '0'),
    ).join('')
  );
};
const rnd =
  s =>
  (a = 1, b) => {
    s = (s * 16807) % 2147483647;
    const v = s / 2147483647;
    return b === undefined ? v * a : a + v * (b - a);
  };
const lin = (stops, x1 = 0, y1 = 0, x2 = 0, y2 = 1) => {
  const i = 'g' + n++;
  defs += `<linearGradient id="${i}" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}">${stops.map((c, k) => (Array.isArray(c) ? `<stop offset="${c[0]}" stop-color="${c[1]}"${c[2] === undefined ? '' : ` stop-opacity="${c[2]}"`}/>` : `<stop offset="${f(k / (stops.length - 1))}" stop-color="${c}"/>`)).join('')}</linearGradient>`;
  return `url(#${i})`;
};
const rad = (stops, cx = 0.5, cy = 0.5, r = 0.5) => {
  const i = 'g' + n++;
  defs += `<radialGradient id="${i}" cx="${cx}" cy="${cy}" r="${r}">${stops.map(c => `<stop offset="${c[0]}" stop-color="${c[1]}"${c[2] === undefined ? '' : ` stop-opacity="${c[2]}"`}/>`).join('')}</radialGradient>`;
  return `url(#${i})`;
};
const p = (d, fill, more = '') => `<path d="${d}" fill="${fill}"${more ? ' ' + more : ''}/>`;
const line = (d, c, w, more = '') =>
  `<path d="${d}" fill="none" stroke="${c}" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round"${more ? ' ' + more : ''}/>`;
const g = (t, s) => `<g transform="${t}">${s}</g>`;
const clip = (d, s) => {
  const i = 'c' + n++;
  defs += `<clipPath id="${i}"><path d="${d}"/></clipPath>`;
  return `<g clip-path="url(#${i})">${s}</g>`;
};
const rr = (x, y, w, h, r) =>
  `M${f(x + r)} ${f(y)}H${f(x + w - r)}A${r} ${r} 0 0 1 ${f(x + w)} ${f(y + r)}V${f(y + h - r)}A${r} ${r} 0 0 1 ${f(x + w - r)} ${f(y + h)}H${f(x + r)}A${r} ${r} 0 0 1 ${f(x)} ${f(y + h - r)}V${f(y + r)}A${r} ${r} 0 0 1 ${f(x + r)} ${f(y)}Z`;
const circle = (x, y, r) => `M${f(x - r)} ${f(y)}A${r} ${r} 0 1 1 ${f(x + r)} ${f(y)}A${r} ${r} 0 1 1 ${f(x - r)} ${f(y)}Z`;
const star = (x, y, R, q = 0.45, k = 5, a = -90) =>
  'M' +
  Array.from({ length: 2 * k }, (_, i) => {
    const t = ((a + (i * 180) / k) * Math.PI) / 180,
      r = i % 2 ? R * q : R;
    return f(x + Math.cos(t) * r) + ' ' + f(y + Math.sin(t) * r);
  }).join('L') +
  'Z';
const spark = (x, y, R, q = 0.16) => {
  const k = R * q;
  return `M${f(x)} ${f(y - R)}Q${f(x + k)} ${f(y - k)} ${f(x + R)} ${f(y)}Q${f(x + k)} ${f(y + k)} ${f(x)} ${f(y + R)}Q${f(x - k)} ${f(y + k)} ${f(x - R)} ${f(y)}Q${f(x - k)} ${f(y - k)} ${f(x)} ${f(y - R)}Z`;
};
const flake = (x, y, R, w) => {
  let d = '';
  for (let i = 0; i < 6; i++) {
    const t = (i * Math.PI) / 3 - Math.PI / 2,
      c = Math.cos(t),
      s = Math.sin(t),
      q = (u, v) => `${f(x + c * u - s * v)} ${f(y + s * u + c * v)}`;
    d += `M${q(0, 0)}L${q(R, 0)}M${q(R * 0.42, 0)}L${q(R * 0.68, R * 0.27)}M${q(R * 0.42, 0)}L${q(R * 0.68, -R * 0.27)}M${q(R * 0.7, 0)}L${q(R * 0.9, R * 0.2)}M${q(R * 0.7, 0)}L${q(R * 0.9, -R * 0.2)}`;
  }
  return d;
};
const text = (t, x, y, s, c, more = '') =>
  `<text x="${x}" y="${y}" text-anchor="middle" font-family="Inter" font-weight="900" font-size="${s}" fill="${c}"${more ? ' ' + more : ''}>${t}</text>`;
const bolt = 'M8-26L-14 4H-2L-8 26L14-6H2Z';
// Crystals: free ones are pink, paid ones blue
const GEM = {
  pink: ['#FFF0FC', '#FFC4F7', '#FF8BF4', '#F45FE6', '#C93BD6', '#FFB0F4'],
  blue: ['#F0FBFF', '#BDEBFF', '#5CC9FF', '#2A9DF5', '#2C6FE0', '#9ADFFF'],
};
function gem(x, y, s, a = 0, c = 'pink', rim = 1) {
  const C = GEM[c],
    q = d => p(d[0], d[1]);
  return `<g transform="translate(${f(x)} ${f(y)}) rotate(${f(a)}) scale(${f(s * 100) / 100})">${[
    ['M-27-32L-13-32L-19-9L-47-7Z', C[1]],
    ['M13-32L27-32L47-7L19-9Z', C[3]],
    ['M-13-32H13L19-9H-19Z', C[0]],
    ['M-47-7L-19-9L0 46Z', C[2]],
    ['M-19-9H19L0 46Z', C[5]],
    ['M19-9L47-7L0 46Z', C[4]],
  ]
    .map(q)
    .join(
      '',
    )}${rim ? `<path d="M-27-32H27L47-7L0 46L-47-7Z" fill="none" stroke="#fff" stroke-opacity=".85" stroke-width="${f((2 / Math.max(0.3, s)) * 0.9)}" stroke-linejoin="round"/>` : ''}<path d="M-9-27H2L4-14H-12Z" fill="#fff" opacity=".75"/></g>`;
}
const svg = (w, h, s) => {
  const r = `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="0 0 ${w} ${h}"><defs>${defs}</defs>${s}</svg>`;
  defs = '';
  n = 0;
  return r;
};
module.exports = {
  svg,
  f,
  mix,
  rnd,
  lin,
  rad,
  p,
  line,
  g,
  clip,
  rr,
  circle,
  star,
  spark,
  flake,
  text,
  bolt,
  gem,
  reset() {
    defs = '';
    n = 0;
  },
};

if (require.main === module) {
  for (const [name, draw] of Object.entries({ ...require('./items'), ...require('./packs') }))
    fs.writeFileSync(path.join(__dirname, '../../items', name + '.svg'), draw());
}
