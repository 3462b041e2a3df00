// Helpers for paper-cut drawings. Everything returns SVG text; gradients and clips are collected and end up in the file's <defs>.
let seed = 7,
  ids = 0,
  defs = [],
  known = new Map(),
  shade = '#0c0730',
  edge = 0,
  flat = false;
const rs = s => {
  seed = s;
};
const r = (a = 1, b) => {
  seed = (seed * 16807) % 2147483647;
  const v = seed / 2147483647;
  return b === undefined ? v * a : a + v * (b - a);
};
const f = n => (+n).toFixed(1).replace(/\.0$/, '').replace(/^-0$/, '0');
const hx = x => {
  if (x.length === 4) x = '#' + [...x.slice(1)].map(c => c + c).join('');
  return [1, 3, 5].map(i => parseInt(x.slice(i, i + 2), 16));
};
const hex = c =>
  '#' +
  c
    .map(v =>
      Math.max(0, Math.min(255, Math.round(v)))
        .toString(16)
        .padStart(2, '0'),
    )
    .join('');
const mix = (a, b, t) => {
  const B = hx(b);
  return hex(hx(a).map((v, i) => v + (B[i] - v) * t));
};
const rad = a => (a * Math.PI) / 180;
const each = (n, g) => Array.from({ length: n }, (_, i) => g(i)).join('');

// ---- paths
const P = (pts, close = true) => 'M' + pts.map(p => f(p[0]) + ' ' + f(p[1])).join('L') + (close ? 'Z' : '');
/// A smooth line through points; a point [x, y, 1] is a corner.
function S(pts, close = false, k = 1 / 6) {
  const n = pts.length,
    at = i => (close ? pts[(i + n) % n] : pts[Math.max(0, Math.min(n - 1, i))]);
  let d = 'M' + f(pts[0][0]) + ' ' + f(pts[0][1]);
  for (let i = 0; i < (close ? n : n - 1); i++) {
    const a = at(i - 1),
      b = at(i),
      c = at(i + 1),
      e = at(i + 2),
      u = b[2] ? 0 : k,
      v = c[2] ? 0 : k;
    d += `C${f(b[0] + (c[0] - a[0]) * u)} ${f(b[1] + (c[1] - a[1]) * u)} ${f(c[0] - (e[0] - b[0]) * v)} ${f(c[1] - (e[1] - b[1]) * v)} ${f(c[0])} ${f(c[1])}`;
  }
  return d + (close ? 'Z' : '');
}
/// Moves every point of a path written with absolute M, L, C, Q and Z.
const warp = (d, to) =>
  d.replace(/(-?[\d.]+)[ ,]+(-?[\d.]+)/g, (_, x, y) => {
    const p = to([+x, +y]);
    return f(p[0]) + ' ' + f(p[1]);
  });
/// The outline of something long: a sleeve, a finger, a ribbon. Widths are whole; ends are round with cap and start, else flat.
function limb(pts, w, cap = 0, start = 0) {
  const n = pts.length,
    W = i => (Array.isArray(w) ? w[Math.min(i, w.length - 1)] : w) / 2,
    un = (s, t) => {
      const x = t[0] - s[0],
        y = t[1] - s[1],
        l = Math.hypot(x, y) || 1;
      return [x / l, y / l];
    };
  const D = pts.map((p, i) => {
    const u = un(pts[Math.max(0, i - 1)], p),
      v = un(p, pts[Math.min(n - 1, i + 1)]);
    return i === 0 ? v : i === n - 1 ? u : un([0, 0], [u[0] + v[0], u[1] + v[1]]);
  });
  // Inside a sharp bend the edge would run back: such points are left out.
  const edgeOf = m => {
    const o = [];
    let left = 0;
    pts.forEach((p, i) => {
      const q = [p[0] + D[i][1] * W(i) * m, p[1] - D[i][0] * W(i) * m],
        l = o[o.length - 1];
      if (l && i < n - 1 && (q[0] - l[0]) * D[i][0] + (q[1] - l[1]) * D[i][1] < 1) {
        left = 1;
        return;
      }
      if (left) {
        l[2] = q[2] = 1;
        left = 0;
      }
      o.push(q);
    });
    return o;
  };
  const L = edgeOf(1),
    R = edgeOf(-1),
    e = n - 1;
  if (start) L.unshift([pts[0][0] - D[0][0] * W(0) * start, pts[0][1] - D[0][1] * W(0) * start]);
  if (cap) L.push([pts[e][0] + D[e][0] * W(e) * cap, pts[e][1] + D[e][1] * W(e) * cap]);
  if (cap || start) return S([...L, ...R.reverse()], true);
  return S(L) + S(R.reverse()).replace('M', 'L') + 'Z';
}
/// Points between points, for a bent arm or a flying ribbon.
const bend = (pts, steps = 4) => {
  const o = [],
    n = pts.length,
    g = i => pts[Math.max(0, Math.min(n - 1, i))];
  for (let i = 0; i < n - 1; i++)
    for (let j = 0; j < steps; j++) {
      const t = j / steps,
        [a, b, c, d] = [g(i - 1), g(i), g(i + 1), g(i + 2)];
      o.push(
        b.map(
          (_, k) =>
            0.5 *
            (2 * b[k] + (c[k] - a[k]) * t + (2 * a[k] - 5 * b[k] + 4 * c[k] - d[k]) * t * t + (3 * b[k] - a[k] - 3 * c[k] + d[k]) * t ** 3),
        ),
      );
    }
  o.push(pts[n - 1]);
  return o;
};
const star = (x, y, R, q = 0.46, n = 5, a = -90) =>
  P(
    Array.from({ length: 2 * n }, (_, i) => {
      const t = rad(a + (i * 180) / n),
        k = i % 2 ? R * q : R;
      return [x + Math.cos(t) * k, y + Math.sin(t) * k];
    }),
  );
const spark = (x, y, R, q = 0.14) => {
  const k = R * q;
  return `M${f(x)} ${f(y - R)}Q${f(x + k)} ${f(y - k)} ${f(x + R)} ${f(y)}Q${f(x + k)} ${f(y + k)} ${f(x)} ${f(y + R)}Q${f(x - k)} ${f(y + k)} ${f(x - R)} ${f(y)}Q${f(x - k)} ${f(y - k)} ${f(x)} ${f(y - R)}Z`;
};
const box = (x, y, w, h, q = 0) =>
  q
    ? `M${f(x + q)} ${f(y)}L${f(x + w - q)} ${f(y)}Q${f(x + w)} ${f(y)} ${f(x + w)} ${f(y + q)}L${f(x + w)} ${f(y + h - q)}Q${f(x + w)} ${f(y + h)} ${f(x + w - q)} ${f(y + h)}L${f(x + q)} ${f(y + h)}Q${f(x)} ${f(y + h)} ${f(x)} ${f(y + h - q)}L${f(x)} ${f(y + q)}Q${f(x)} ${f(y)} ${f(x + q)} ${f(y)}Z`
    : P([
        [x, y],
        [x + w, y],
        [x + w, y + h],
        [x, y + h],
      ]);
const oval = (x, y, a, b = a) => {
  const k = 0.5523;
  return `M${f(x - a)} ${f(y)}C${f(x - a)} ${f(y - b * k)} ${f(x - a * k)} ${f(y - b)} ${f(x)} ${f(y - b)}C${f(x + a * k)} ${f(y - b)} ${f(x + a)} ${f(y - b * k)} ${f(x + a)} ${f(y)}C${f(x + a)} ${f(y + b * k)} ${f(x + a * k)} ${f(y + b)} ${f(x)} ${f(y + b)}C${f(x - a * k)} ${f(y + b)} ${f(x - a)} ${f(y + b * k)} ${f(x - a)} ${f(y)}Z`;
};

// ---- paint
// Ids begin with a letter that no colour has: `lit` looks for colours.
const def = (key, make) => {
  if (!known.has(key)) {
    const id = 'k' + (ids++).toString(36);
    known.set(key, id);
    defs.push(make(id));
  }
  return known.get(key);
};
const stops = c =>
  c
    .map((s, i) => {
      const [v, o, p] = Array.isArray(s) ? s : [s];
      return `<stop offset="${p ?? f((100 * i) / (c.length - 1)) / 100}" stop-color="${v}"${o !== undefined && o !== 1 ? ` stop-opacity="${o}"` : ''}/>`;
    })
    .join('');
/// A gradient: colours, or [colour, opacity, place]; angle 90 runs downwards.
const lin = (c, a = 90) =>
  `url(#${def('l' + a + JSON.stringify(c), id => {
    const x = Math.cos(rad(a)) / 2,
      y = Math.sin(rad(a)) / 2;
    return `<linearGradient id="${id}" x1="${f(50 - x * 100)}%" y1="${f(50 - y * 100)}%" x2="${f(50 + x * 100)}%" y2="${f(50 + y * 100)}%">${stops(c)}</linearGradient>`;
  })})`;
/// One colour, more or less of it.
const fade = (c, from, to) => [
  [c, from],
  [c, to],
];
const radial = c => `url(#${def('r' + JSON.stringify(c), id => `<radialGradient id="${id}">${stops(c)}</radialGradient>`)})`;
let map = null;
const to = d => (map ? warp(d, map) : d);
/// Draws with every point moved: clothes are drawn upright and worn in any pose. No `put` in there.
const within = (m, draw) => {
  const old = map;
  map = old ? p => old(m(p)) : m;
  const s = draw();
  map = old;
  return s;
};
const fill = (d, c, o) => `<path d="${to(d)}" fill="${c}"${o !== undefined && o !== 1 ? ` opacity="${o}"` : ''}/>`;
const line = (d, c, w = 3, o) =>
  `<path d="${to(d)}" fill="none" stroke="${c}" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round"${o !== undefined && o !== 1 ? ` opacity="${o}"` : ''}/>`;
const dashed = (d, c, w, dash) => line(d, c, w).replace('/>', ` stroke-dasharray="${dash}"/>`);
const clip = (d, s) =>
  s ? `<g clip-path="url(#${def('c' + to(d), id => `<clipPath id="${id}"><path d="${to(d)}"/></clipPath>`)})">${s}</g>` : '';
/// A piece of paper: throws a soft shadow (three wide lines: filters would take ten times as long) and may have a light edge.
function cut(d, c, o = {}) {
  const { h = 8, rim = edge, dx = 0, inside = '' } = o,
    id = def('p' + to(d), i => `<path id="${i}" d="${to(d)}"/>`),
    u = `<use href="#${id}"`;
  return (
    (h && !flat
      ? `<g transform="translate(${f(dx)} ${f(h * 0.9)})" fill="none" stroke="${shade}" stroke-linejoin="round">` +
        [
          [3.4, 0.055],
          [2.4, 0.07],
          [1.5, 0.09],
          [0.7, 0.12],
        ]
          .map(([w, a]) => `${u} stroke-width="${f(h * w)}" stroke-opacity="${a}"/>`)
          .join('') +
        '</g>'
      : '') +
    (rim ? `${u} fill="${rim[0]}" transform="translate(${rim[1]} ${rim[2]})"/>` : '') +
    `${u} fill="${c}"/>` +
    clip(d, inside)
  );
}
/// Everything cut from paper in `draw` gets a light edge: [colour, x, y], x and y towards the light.
const rimmed = (light, draw) => {
  const old = edge;
  edge = light;
  const s = draw();
  edge = old;
  return s;
};
/// The same light edge for what is put together from many shapes: drawn below all of them, it shows round the whole alone.
const rimOf = shapes =>
  edge ? `<g fill="${edge[0]}" transform="translate(${edge[1]} ${edge[2]})">${shapes.map(d => `<path d="${to(d)}"/>`).join('')}</g>` : '';
const put = (s, x = 0, y = 0, k = 1, a = 0, flip = 0) =>
  `<g transform="translate(${f(x)} ${f(y)})${a ? ` rotate(${f(a)})` : ''}${k !== 1 || flip ? ` scale(${flip ? -k : k} ${k})` : ''}">${s}</g>`;
/// Something that a picture has many times: drawn once about (0, 0), then only referred to.
const again = (key, draw, x, y, k = 1, a = 0) => {
  const p = map ? map([x, y]) : [x, y],
    old = map;
  map = null;
  const id = def(key, i => `<g id="${i}">${draw()}</g>`);
  map = old;
  return `<use href="#${id}" transform="translate(${f(p[0])} ${f(p[1])})${a ? ` rotate(${f(a)})` : ''} scale(${Math.round(k * 1000) / 1000})"/>`;
};
/// The light of a place on whatever stands in it: colours are multiplied by it.
const lit = (s, light, k = 0.5) => {
  const L = hx(light);
  return s.replace(/#[0-9a-f]{6}\b|#[0-9a-f]{3}\b/gi, c => {
    const v = hx(c);
    return hex(v.map((x, i) => x + ((x * L[i]) / 255 - x) * k));
  });
};
/// Draws in the light of a place: whatever `draw` returns and its gradients are multiplied by it.
const inLight = (light, k, draw) => {
  const old = [known, defs];
  known = new Map();
  defs = [];
  const s = draw(),
    d = defs;
  [known, defs] = old;
  defs.push(...d.map(x => lit(x, light, k)));
  return lit(s, light, k);
};
/// Draws in other colours, without shadows, as if printed: `map` gets [red, green, blue] and returns a colour.
const printed = (map, draw) => {
  const old = [known, defs, flat],
    to = s => s.replace(/#[0-9a-f]{6}\b|#[0-9a-f]{3}\b/gi, c => map(hx(c)));
  known = new Map();
  defs = [];
  flat = true;
  const s = draw(),
    d = defs;
  [known, defs, flat] = old;
  defs.push(...d.map(to));
  return to(s);
};
/// Only the outline of what is drawn, in the colour of the group around it (`color`).
const silhouette = draw => {
  const old = [known, defs, flat],
    to = s =>
      s.replace(/(fill|stroke)="(#[0-9a-f]{3,6}|url\(#\w+\))"/gi, '$1="currentColor"').replace(/ (fill-|stroke-)?opacity="[\d.]+"/g, '');
  known = new Map();
  defs = [];
  flat = true;
  const s = draw(),
    d = defs;
  [known, defs, flat] = old;
  defs.push(...d.filter(x => !/Gradient/.test(x)).map(to));
  return to(s);
};
/// Two inks: one for what is dark, one for what is light.
const duo = (dark, light, draw, k = 1) =>
  printed(c => mix(dark, light, Math.min(1, ((c[0] * 0.3 + c[1] * 0.59 + c[2] * 0.11) / 255) ** k)), draw);
const glow = (x, y, R, c, o = 0.8, ry) =>
  `<ellipse cx="${f(x)}" cy="${f(y)}" rx="${f(R)}" ry="${f(ry || R)}" fill="${radial([
    [c, o, 0],
    [c, o * 0.45, 0.35],
    [c, o * 0.12, 0.7],
    [c, 0, 1],
  ])}"/>`;
const text = (t, x, y, size, c, o = {}) =>
  `<text x="${f(map ? map([x, y])[0] : x)}" y="${f(map ? map([x, y])[1] : y)}" font-family="${o.serif ? 'Noto Serif CJK JP' : 'Noto Sans CJK JP'}" font-weight="${o.serif ? 700 : 900}" font-size="${size}" text-anchor="${o.anchor || 'middle'}" fill="${c}"${o.o ? ` opacity="${o.o}"` : ''}${o.space ? ` letter-spacing="${o.space}"` : ''}>${t}</text>`;

/// One whole drawing. `paint` is called with everything reset, so that cards don't depend on one another.
function page(paint, o = {}) {
  seed = o.seed || 7;
  ids = 0;
  defs = [];
  known = new Map();
  shade = o.shade || '#0c0730';
  const body = paint();
  const [w, h] = o.size || [2100, 1200];
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="0 0 ${w} ${h}"><defs>${defs.join('')}</defs>${body}</svg>\n`;
}
module.exports = {
  r,
  rs,
  f,
  mix,
  rad,
  each,
  P,
  S,
  warp,
  limb,
  bend,
  star,
  spark,
  box,
  oval,
  lin,
  fade,
  radial,
  fill,
  line,
  dashed,
  clip,
  cut,
  put,
  lit,
  inLight,
  glow,
  text,
  page,
  def,
  within,
  rimmed,
  rimOf,
  again,
  printed,
  duo,
  silhouette,
};
