// Shapes and materials of the pieces. One cell is 128 x 128; shapes are drawn around (0 0).
const f = n => +n.toFixed(2);
function mix(a, b, t) {
  const h = x => [1, 3, 5].map(i => parseInt(x.slice(i, i + 2), 16)),
    A = h(a),
    B = h(b);
  return (
    '#' +
    A.map((v, i) =>
      Math.round(v + (B[i] - v) * t)
        .toString(16)
        .padStart(2, '0'),
    ).join('')
  );
}
// a polygon with soft corners; r is one radius or one for each corner
function soft(p, r) {
  const n = p.length;
  return (
    p
      .map((c, i) => {
        const a = p[(i + n - 1) % n],
          b = p[(i + 1) % n],
          q = Array.isArray(r) ? r[i % r.length] : r,
          t = (u, v) => {
            const d = Math.hypot(v[0] - u[0], v[1] - u[1]),
              k = Math.min(q, d / 2) / d;
            return [f(u[0] + (v[0] - u[0]) * k), f(u[1] + (v[1] - u[1]) * k)];
          },
          s = t(c, a),
          e = t(c, b);
        return `${i ? 'L' : 'M'}${s}Q${f(c[0])},${f(c[1])} ${e}`;
      })
      .join('') + 'Z'
  );
}
const ring = (n, R, q, turn = -90) =>
  Array.from({ length: n * 2 }, (_, i) => {
    const a = ((turn + (i * 180) / n) * Math.PI) / 180,
      d = i % 2 ? q : R;
    return [Math.cos(a) * d, Math.sin(a) * d];
  });
const twinkle = (x, y, s, c = '#fff', o = 1) =>
  `<path transform="translate(${x} ${y}) scale(${s})" d="M0-10C1-2.600 2.600-1 10 0 2.600 1 1 2.600 0 10-1 2.600-2.600 1-10 0-2.600-1-1-2.600 0-10Z" fill="${c}"${o < 1 ? ` opacity="${o}"` : ''}/>`;
const shapes = {
  sun: soft(ring(9, 58, 41), [9, 7]),
  heart:
    'M-7 45C-24 34-54 12-54-15C-54-35-40-46-25-46C-14-46-5-40 0-32C5-40 14-46 25-46C40-46 54-35 54-15C54 12 24 34 7 45C3 48-3 48-7 45Z',
  drop: 'M-6-50C-3-55 3-55 6-50C17-34 45-13 45 12A45 40 0 0 1-45 12C-45-13-17-34-6-50Z',
  moon: 'M13-52C20-53 24-46 19-41C6-29 5-10 15 1C23 10 36 12 46 7C53 4 58 10 55 17C47 38 27 51 4 51C-27 51-52 28-52-2C-52-29-27-48 13-52Z',
  star: soft(
    ring(5, 58, 29).map(([x, y]) => [x, y + 4]),
    [15, 12],
  ),
  gem: soft(
    [
      [0, -55],
      [52, 0],
      [0, 55],
      [-52, 0],
    ],
    [19, 15],
  ),
};
let count = 0;
const id = () => {
  const n = count++;
  return 'abcdefghijklmnopqrstuvwxyz'[n % 26] + ((n / 26) | 0 || '');
};
const at = (x, y, k, b, r = 0) => `<g transform="translate(${x} ${y})${r ? ` rotate(${r})` : ''} scale(${k})">${b}</g>`;
// What is inside each sweet: planes of light and shade, cut like paper.
const planes = {
  sun: c =>
    `<path d="${soft(ring(9, 47, 31), [6, 8])}" fill="${c.deep}" opacity=".55"/><circle r="32" cy="3" fill="${c.seam}" opacity=".35"/><circle r="31" fill="url(#d)"/><ellipse cy="14" rx="22" ry="13" fill="${c.glow}" opacity=".75"/><path d="M-24-6C-22-20-11-26 0-26S22-20 24-6C14-13-14-13-24-6Z" fill="#fff" opacity=".75"/>`,
  heart: c =>
    `<path d="M0 34C-8 28-37 8-37-13C-37-26-29-33-20-33C-10-33-4-27 0-18C4-27 10-33 20-33C29-33 37-26 37-13C37 8 8 28 0 34Z" fill="${c.hi}" opacity=".42"/>`,
  drop: c => `<path d="M-30 8C-30 30-12 40 6 38C-8 32-18 20-17 2Z" fill="#fff" opacity=".45"/>`,
  moon: c =>
    `<circle cx="-24" cy="10" r="9" fill="${c.seam}" opacity=".22"/><circle cx="-24" cy="12" r="8" fill="${c.hi}" opacity=".4"/><circle cx="-2" cy="31" r="6.500" fill="${c.seam}" opacity=".22"/><circle cx="-2" cy="32.500" r="5.600" fill="${c.hi}" opacity=".4"/><circle cx="-30" cy="-17" r="5" fill="${c.seam}" opacity=".22"/><circle cx="-30" cy="-16" r="4.200" fill="${c.hi}" opacity=".4"/>`,
  star: c =>
    Array.from({ length: 5 }, (_, i) => {
      const p = (a, r) => {
        a = ((a - 90) * Math.PI) / 180;
        return f(Math.cos(a) * r) + ' ' + f(Math.sin(a) * r + 4);
      };
      return `<path d="M0 4L${p(i * 72, 70)}L${p(i * 72 + 36, 34)}Z" fill="${c.deep}" opacity=".5"/><path d="M0 4L${p(i * 72, 70)}L${p(i * 72 - 36, 34)}Z" fill="#fff" opacity="${i == 0 || i == 4 || i == 1 ? 0.3 : 0.12}"/>`;
    }).join(''),
  gem: c =>
    `<path d="M0-60L26 0 0 60-26 0Z" fill="#fff" opacity=".16"/><path d="M0-60L-60 0H-26Z" fill="#fff" opacity=".26"/><path d="M60 0L0 60 26 0Z" fill="${c.deep}" opacity=".5"/><path d="M-60 0L0 60-26 0Z" fill="${c.deep}" opacity=".22"/><path d="M-26 0H26" stroke="#fff" stroke-width="2" opacity=".35"/>`,
};
// Where the light of the lamp lies on it.
const lights = {
  sun: 'M-2-50C-8-41-13-37-20-35C-14-33-6-34-1-36C1-41 1-47-2-50Z',
  heart: 'M-43-13C-44-29-36-38-25-38C-15-38-8-33-3-25C-17-28-33-24-43-13Z',
  drop: 'M-3-43C-14-27-31-9-33 6C-22-6-6-22 3-40C2-44-1-46-3-43Z',
  moon: 'M8-44C-20-39-41-24-43-2C-34-19-16-31 7-39C10-40 12-44 8-44Z',
  star: 'M-5-44C-10-34-14-26-17-21C-27-19-38-18-44-16C-30-12-10-14 3-18C6-27 5-37 1-46C-1-50-4-48-5-44Z',
  gem: 'M-3-46L-43-4C-30-12-10-22 6-38L3-45C2-48-1-48-3-46Z',
};
// A sweet: dark seam, thick side, glowing body, planes, a light from above.
function sweet(shape, c, o = {}) {
  const d = shapes[shape],
    k = id(),
    dark = o.dark ? 0.42 : 0,
    N = '#14142B',
    C = {
      hi: mix(c.hi, N, dark * 0.7),
      base: mix(c.base, N, dark),
      deep: mix(c.deep, N, dark),
      glow: mix(c.glow, N, dark * 0.5),
      seam: mix(c.seam, '#0b0a22', 0.3),
    },
    w = dark ? 0.55 : 1;
  return `<defs><linearGradient id="b${k}" x2="0" y2="1"><stop offset="0" stop-color="${C.hi}"/><stop offset=".46" stop-color="${C.base}"/><stop offset="1" stop-color="${C.deep}"/></linearGradient><linearGradient id="d${k}" x2="0" y2="1"><stop offset="0" stop-color="${mix(C.hi, '#ffffff', 0.25)}"/><stop offset="1" stop-color="${C.base}"/></linearGradient>
<radialGradient id="u${k}" cx=".5" cy=".96" r=".6"><stop offset="0" stop-color="${C.glow}" stop-opacity=".95"/><stop offset="1" stop-color="${C.glow}" stop-opacity="0"/></radialGradient>
<linearGradient id="g${k}" x2=".1" y2="1"><stop offset="0" stop-color="#fff" stop-opacity="${f(0.95 * w)}"/><stop offset="1" stop-color="#fff" stop-opacity="${f(0.3 * w)}"/></linearGradient>
<linearGradient id="r${k}" x2="0" y2="1"><stop offset="0" stop-color="#fff" stop-opacity="${f(0.95 * w)}"/><stop offset=".5" stop-color="#fff" stop-opacity=".1"/><stop offset="1" stop-color="${C.glow}" stop-opacity=".85"/></linearGradient><clipPath id="c${k}"><path d="${d}"/></clipPath></defs>
<path d="${d}" transform="translate(0 9)" fill="#07071c" stroke="#07071c" stroke-width="8" stroke-linejoin="round" opacity=".4"/>
<path d="${d}" transform="translate(0 5)" fill="${C.seam}" stroke="${C.seam}" stroke-width="6" stroke-linejoin="round"/><path d="${d}" fill="${C.seam}" stroke="${C.seam}" stroke-width="6" stroke-linejoin="round"/>
<path d="${d}" transform="translate(0 5)" fill="${mix(C.deep, c.seam, 0.4)}"/><path d="${d}" fill="url(#b${k})"/>
<g clip-path="url(#c${k})"><path d="${d}" fill="url(#u${k})"/>${planes[shape](C).replace(/#d\)/g, `#d${k})`)}</g>
<path d="${lights[shape]}" fill="url(#g${k})"/><path d="${d}" fill="none" stroke="url(#r${k})" stroke-width="3"/>`;
}
const svg = (body, w = 1, h = 1, defs = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${w * 128}" height="${h * 128}" viewBox="${-64 * w} ${-64 * h} ${w * 128} ${h * 128}">${defs}${body}</svg>\n`;
module.exports = { f, mix, soft, ring, twinkle, shapes, planes, lights, sweet, svg, id, at };
