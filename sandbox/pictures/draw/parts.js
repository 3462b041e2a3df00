// Things that places are built from. All are plain functions of a place, a size and colours.
// prettier-ignore
const { r, rs, f, mix, rad, each, P, S, star, spark, oval, box, lin, radial, fill, line, cut, put, glow, text, again } = require('./lib.js');

const sky = (colors, a = 90) => `<rect width="2100" height="1200" fill="${lin(colors, a)}"/>`;
const stars = (n, h, c = '#ffffff', s = 11) => {
  rs(s);
  return each(n, () => {
    const y = r() * r() * h;
    return `<circle cx="${f(r(2100))}" cy="${f(y)}" r="${f(r(0.8, 2.8))}" fill="${c}" opacity="${f(r(3, 9.5)) / 10}"/>`;
  });
};
const sparks = (list, c = '#fff4d6', o) => list.map(([x, y, R]) => fill(spark(x, y, R), c, o)).join('');
/// Many small things, kept away from ovals [x, y, a, b]; draw(x, y, i) makes each.
const scatter = (n, [x, y, w, h], off, draw, s = 5) => {
  rs(s);
  return each(n, i => {
    const a = x + r(w),
      b = y + r(h);
    return off.some(o => Math.hypot((a - o[0]) / o[2], (b - o[1]) / (o[3] || o[2])) < 1) ? '' : draw(a, b, i);
  });
};
const rays = (x, y, R, n, c, o = 0.2, a = 0, part = 0.5) =>
  each(n, i => {
    const t = rad(a + (i * 360) / n),
      u = t + rad((360 / n) * part);
    return fill(
      P([
        [x, y],
        [x + Math.cos(t) * R, y + Math.sin(t) * R],
        [x + Math.cos(u) * R, y + Math.sin(u) * R],
      ]),
      c,
      o,
    );
  });
/// A cone of light from (x, y) to the line between two points.
const beam = (x, y, w, a, b, c, o = 0.5) =>
  fill(
    P([[x - w / 2, y], [x + w / 2, y], b, a]),
    lin([
      [c, o],
      [c, o * 0.35, 0.6],
      [c, 0],
    ]),
  );
/// A soft band of light or mist along a path.
const soft = (d, w, c, o = 0.5) => [1, 0.72, 0.48, 0.26].map(k => line(d, c, f(w * k), o * 0.3)).join('');
const cloud = (x, y, k, c, h = 6) =>
  put(
    cut(
      'M-120 40C-160 40 -164 -6 -126 -12C-130 -52 -76 -66 -56 -38C-44 -84 30 -88 40 -40C66 -64 112 -44 104 -10C146 -14 154 40 116 40Z',
      c,
      { h },
    ),
    x,
    y,
    k,
  );
/// Hills, waves, ground: points of the upper edge, filled down to y.
const ground = (pts, c, o = {}) => cut(S(pts) + `L${pts[pts.length - 1][0]} ${o.to || 1210}L${pts[0][0]} ${o.to || 1210}Z`, c, o);
const lantern = (x, y, R, c, sign = '', o = {}) =>
  glow(x, y, R * 2.6, mix(c, '#ffd98a', 0.5), o.glow || 0.55) +
  line(`M${x} ${f(y - R * 1.5)}L${x} ${f(y - R)}`, '#2a1433', 3) +
  cut(
    oval(x, y, R * (o.wide || 0.92), R),
    radial([[mix(c, '#fffbe0', 0.8)], [mix(c, '#ffe9a8', 0.35), 1, 0.55], [mix(c, '#8a1c3a', 0.22)]]),
    {
      h: R * 0.1,
      rim: 0,
    },
  ) +
  [-0.62, -0.3, 0, 0.3, 0.62]
    .map(t =>
      line(
        `M${f(x - R * 0.92 * Math.sqrt(1 - t * t))} ${f(y + R * t)}Q${x} ${f(y + R * (t + 0.1))} ${f(x + R * 0.92 * Math.sqrt(1 - t * t))} ${f(y + R * t)}`,
        mix(c, '#7a1c3a', 0.4),
        1.8,
        0.5,
      ),
    )
    .join('') +
  fill(box(x - R * 0.42, y - R * 1.06, R * 0.84, R * 0.17, 3) + box(x - R * 0.42, y + R * 0.9, R * 0.84, R * 0.17, 3), '#3a1838') +
  (sign ? text(sign, x, y + R * 0.34, f(R * 0.92), mix(c, '#4a0c28', 0.75)) : '');
/// Little lamps on a cord between two points.
const bulbs = (a, b, sag, n, colors, R = 7, cord = '#1d1440') => {
  const p = i => {
    const t = i / n;
    return [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t + sag * 4 * t * (1 - t)];
  };
  return (
    line(S(Array.from({ length: n + 1 }, (_, i) => p(i))), cord, 3) +
    each(n - 1, i => {
      const [x, y] = p(i + 1),
        c = colors[i % colors.length];
      return glow(x, y + R, R * 4.2, c, 0.6) + fill(oval(x, y + R, R, R * 1.15), mix(c, '#ffffff', 0.5));
    })
  );
};
const flags = (a, b, sag, n, colors, h = 40) => {
  const p = t => [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t + sag * 4 * t * (1 - t)];
  return (
    each(n, i => {
      const q = p((i + 0.12) / n),
        w = p((i + 0.88) / n);
      return cut(P([q, w, [(q[0] + w[0]) / 2, (q[1] + w[1]) / 2 + h]]), colors[i % colors.length], { h: 3 });
    }) + line(S(Array.from({ length: 13 }, (_, i) => p(i / 12))), mix(colors[0], '#1d1440', 0.6), 3)
  );
};
/// Cloth in folds between two edges; each edge is a list of x for the top, the middle and the foot.
const curtain = (L, R, y0, y1, n, a, b, o = {}) => {
  const X = (t, v) => {
    const q = e => (v < 0.5 ? e[0] + (e[1] - e[0]) * Math.sin(v * Math.PI) : e[1] + (e[2] - e[1]) * (1 - Math.cos((v - 0.5) * Math.PI)));
    return q(L) + (q(R) - q(L)) * t;
  };
  const edge = t => Array.from({ length: 9 }, (_, i) => [X(t, i / 8), y0 + ((y1 - y0) * i) / 8]);
  const whole = S(edge(0)) + S(edge(1).reverse()).replace('M', 'L') + 'Z';
  return (
    cut(whole, a, {
      h: o.h === undefined ? 14 : o.h,
      inside: each(n, i => {
        const t = i / n,
          w = 1 / n;
        return (
          fill(S(edge(t)) + S(edge(t + w * 0.42).reverse()).replace('M', 'L') + 'Z', b, 0.75) +
          fill(S(edge(t + w * 0.62)) + S(edge(t + w * 0.8).reverse()).replace('M', 'L') + 'Z', o.light || mix(a, '#ffffff', 0.25), 0.35)
        );
      }),
    }) + (o.hem ? line(S(edge(o.hemSide ? 0 : 1)), o.hem, 8) : '')
  );
};
const sheet = (x, y, w, h, a, c = '#fffaf0', inside = '', q = 4) => put(cut(box(-w / 2, -h / 2, w, h, q), c, { h: 5, inside }), x, y, 1, a);
const rules = (w, h, n, c, o = 0.5) =>
  each(n, i =>
    line(
      `M${f(-w / 2)} ${f(-h / 2 + (h * (i + 0.5)) / n)}L${f((w / 2) * (i % 4 === 3 ? 0.3 : i % 3 ? 1 : 0.84))} ${f(-h / 2 + (h * (i + 0.5)) / n)}`,
      c,
      3,
      o,
    ),
  );
const petal = (x, y, R, a, c) =>
  `<path d="M0 0C${f(-R * 0.8)} ${f(-R * 0.4)} ${f(-R * 0.6)} ${f(-R * 1.3)} ${f(-R * 0.14)} ${f(-R * 1.4)}L0 ${f(-R * 1.2)}L${f(R * 0.14)} ${f(-R * 1.4)}C${f(R * 0.6)} ${f(-R * 1.3)} ${f(R * 0.8)} ${f(-R * 0.4)} 0 0Z" transform="translate(${f(x)} ${f(y)}) rotate(${f(a)})" fill="${c}"/>`;
const blossom = (x, y, R, c = '#ffc2d8', a = 0) =>
  again(
    'b' + c,
    () =>
      each(5, i => petal(0, 0, 100, i * 72, i % 2 ? c : mix(c, '#ffffff', 0.25))) +
      fill(oval(0, 0, 26), '#ff719c') +
      each(5, i => fill(oval(Math.sin(rad(36 + i * 72)) * 48, -Math.cos(rad(36 + i * 72)) * 48, 7), '#ffd65c')),
    x,
    y,
    R / 100,
    a,
  );
const leaf = (x, y, l, w, a, c, h = 4) =>
  put(
    cut(
      `M0 0C${f(-w)} ${f(-l * 0.3)} ${f(-w * 0.8)} ${f(-l * 0.75)} 0 ${f(-l)}C${f(w * 0.8)} ${f(-l * 0.75)} ${f(w)} ${f(-l * 0.3)} 0 0Z`,
      c,
      {
        h,
        inside: fill(`M0 0L0 ${f(-l)}L${f(w * 1.2)} ${f(-l)}L${f(w * 1.2)} 0Z`, mix(c, '#0c2030', 0.3), 0.5),
      },
    ),
    x,
    y,
    1,
    a,
  );
const books = (x, y, w, h, colors, s = 3) => {
  rs(s);
  let o = '',
    t = x;
  while (t < x + w - 12) {
    const b = r(13, 27),
      q = h * r(0.62, 0.95),
      c = colors[Math.floor(r(colors.length))],
      a = r() < 0.08 ? 9 : 0;
    if (t + b > x + w) break;
    o += `<g${a ? ` transform="rotate(${a} ${f(t)} ${f(y)})"` : ''}>${fill(box(t, y - q, b - 2, q, 2), c)}${fill(box(t + 2, y - q * 0.86, b - 6, 4), mix(c, '#ffe9b0', 0.6))}${r() < 0.5 ? fill(box(t + 2, y - q * 0.2, b - 6, 3), mix(c, '#ffe9b0', 0.6)) : ''}</g>`;
    t += b + (a ? 12 : 0);
  }
  return o;
};
/// A market stall, seen from its front: the roof's two colours, a name on its cloth; goods lie on the counter.
const stall = (x, y, w, h, [a, b], name, o = {}) => {
  const n = Math.max(4, Math.round(w / 62)),
    s = w / n,
    top = y - h,
    rh = h * 0.2;
  return (
    cut(box(x, top + rh * 0.5, w, h - rh * 0.5), lin([mix(a, '#2a0c30', 0.72), mix(a, '#3a1030', 0.5)]), { h: 12 }) +
    glow(x + w / 2, top + h * 0.44, w * 0.62, '#ffc46a', 0.95, h * 0.34) +
    (o.inside || '') +
    cut(box(x - 4, y - h * 0.36, w + 8, h * 0.37), lin([mix(b, '#7a3a20', 0.25), mix(a, '#3a1030', 0.55)]), { h: 8 }) +
    each(Math.round(w / 90) || 1, i => {
      const q = w / (Math.round(w / 90) || 1),
        c = x + (i + 0.5) * q,
        z = q * 0.34;
      return (
        fill(
          `M${f(c - z)} ${f(y - h * 0.2)}Q${f(c - z)} ${f(y - h * 0.2 - z)} ${f(c)} ${f(y - h * 0.2 - z)}Q${f(c + z)} ${f(y - h * 0.2 - z)} ${f(c + z)} ${f(y - h * 0.2)}Z`,
          i % 2 ? a : b,
          0.45,
        ) + fill(star(c, y - h * 0.13, z * 0.42), i % 2 ? b : a, 0.45)
      );
    }) +
    fill(box(x - 10, y - h * 0.375, w + 20, h * 0.03, 3), '#ffe2a0') +
    (o.goods || '') +
    fill(box(x + 4, top + rh, w * 0.025 + 4, h * 0.7) + box(x + w - w * 0.025 - 8, top + rh, w * 0.025 + 4, h * 0.7), '#5a2a30') +
    (name
      ? (() => {
          const c = [...name],
            q = (w * 0.74) / c.length,
            z = h * 0.145;
          return c
            .map(
              (t, i) =>
                cut(box(x + w * 0.13 + i * q + 2, top + rh * 1.3, q - 4, z), mix(a, '#ffffff', i % 2 ? 0.86 : 0.94), { h: 3 }) +
                text(t, x + w * 0.13 + (i + 0.5) * q, top + rh * 1.3 + z * 0.78, f(Math.min(z * 0.72, q * 0.8)), mix(a, '#3a0c28', 0.25)),
            )
            .join('');
        })()
      : '') +
    each(n, i =>
      cut(
        `M${f(x - 14 + (i * (w + 28)) / n)} ${f(top + rh)}L${f(x + 10 + (i * (w - 20)) / n)} ${f(top)}L${f(x + 10 + ((i + 1) * (w - 20)) / n)} ${f(top)}L${f(x - 14 + ((i + 1) * (w + 28)) / n)} ${f(top + rh)}Q${f(x - 14 + ((i + 0.5) * (w + 28)) / n)} ${f(top + rh + s * 0.62)} ${f(x - 14 + (i * (w + 28)) / n)} ${f(top + rh)}Z`,
        lin(i % 2 ? [mix(b, '#ffffff', 0.2), b] : [mix(a, '#ffffff', 0.15), a]),
        { h: 5 },
      ),
    )
  );
};
/// A paper boat with a light in it.
const boat = (x, y, k, c = '#fffaf0', o = {}) =>
  put(
    (o.dark ? '' : glow(0, -34, 120, '#ffd07a', 0.85)) +
      fill('M-70 16C-30 24 30 24 70 16L50 26C20 32 -20 32 -50 26Z', '#ffffff', 0.35) +
      cut('M-34 -16L0 -92L34 -16Z', lin([mix(c, '#ffffff', 0.5), mix(c, '#ffb35c', 0.35)]), {
        h: 3,
        inside: fill('M0 -92L40 -10L0 -10Z', mix(c, '#8a5ab0', 0.35), 0.6),
      }) +
      cut('M-84 -34L-30 -16L30 -16L84 -34L52 18L-52 18Z', lin([c, mix(c, '#8a6ac0', 0.35)]), {
        h: 4,
        inside: fill('M0 -16L84 -34L52 18L8 18Z', mix(c, '#6a5ab0', 0.4), 0.55) + (o.mark || ''),
      }),
    x,
    y,
    k,
    o.a || 0,
  );
/// Light on water: short strokes that get shorter towards the horizon.
const glints = (n, [x, y, w, h], c, s = 4, o = 0.7) => {
  rs(s);
  return each(n, () => {
    const t = r(),
      l = (12 + 70 * t) * r(0.5, 1),
      a = x + r(w),
      b = y + h * t;
    return line(`M${f(a - l)} ${f(b)}Q${f(a)} ${f(b - 2 - 4 * t)} ${f(a + l)} ${f(b)}`, c, f(1.5 + 4 * t), (f(r(3, 9)) / 10) * o);
  });
};
/// A small dog, seen from the front.
const dog = (x, y, k, c, o = {}) =>
  put(
    line('M30 -20C56 -30 58 -56 44 -66', c, 15) +
      cut('M-34 0C-42 -44 -30 -76 0 -78C30 -76 42 -44 34 0Z', c, { h: 4, inside: fill(oval(0, -22, 19, 34), '#fff6e8') }) +
      fill(box(-26, -16, 20, 18, 8) + box(6, -16, 20, 18, 8), '#fff6e8') +
      cut('M-40 -92L-46 -134L-20 -126C-8 -130 8 -130 20 -126L46 -134L40 -92C40 -62 18 -54 0 -54C-18 -54 -40 -62 -40 -92Z', c, {
        h: 3,
        inside: fill(oval(-16, -72, 20, 20) + oval(16, -72, 20, 20) + oval(0, -66, 16, 16), '#fff6e8'),
      }) +
      fill(oval(-15, -96, 4.6, 5.6) + oval(15, -96, 4.6, 5.6), '#2a1433') +
      fill(oval(0, -84, 7, 5), '#2a1433') +
      fill('M-11 -76C-4 -70 4 -70 11 -76C10 -62 4 -58 0 -58C-4 -58 -10 -62 -11 -76Z', '#ff7a8a') +
      (o.over || ''),
    x,
    y,
    k,
  );
/// A mouse on its hind legs; `over` is what it holds.
const mouse = (x, y, k, c, over = '') =>
  put(
    cut('M-40 0C-50 -50 -30 -76 0 -76C30 -76 50 -50 40 0Z', c, { h: 4, inside: fill(oval(0, -20, 20, 34), '#ffffff') }) +
      cut(oval(-26, -102, 22) + oval(26, -102, 22), c, { h: 3 }) +
      cut(oval(0, -80, 32, 28), c, { h: 2 }) +
      fill(oval(-26, -102, 12) + oval(26, -102, 12), '#ff9ab0') +
      fill(oval(-11, -84, 4, 5) + oval(11, -84, 4, 5), '#2a1433') +
      fill(oval(0, -72, 4), '#ff6a8a') +
      over,
    x,
    y,
    k,
  );
/// People far away.
const crowd = (list, c) =>
  list
    .map(([x, y, k, t]) =>
      put(
        fill(
          oval(0, -92, 15, 17) +
            (t === 1 ? oval(0, -112, 8) : t === 2 ? 'M-15 -98L-22 -112L0 -110L22 -112L15 -98Z' : '') +
            'M0 -78C-20 -76 -26 -60 -28 -30L-34 -22L-22 -18L-24 0L24 0L22 -18L34 -22L28 -30C26 -60 20 -76 0 -78Z',
          c,
        ),
        x,
        y,
        k,
      ),
    )
    .join('');
/// A cat, seen from the front: eyes 'open' or 'shut'.
const cat = (x, y, k, c, o = {}) =>
  put(
    line('M34 -10C70 -6 74 -44 56 -60', mix(c, '#1b1148', 0.15), 13) +
      cut('M-36 0C-46 -40 -34 -74 0 -76C34 -74 46 -40 36 0Z', c, { h: 4, inside: fill(oval(0, -16, 20, 30), '#ffffff', 0.55) }) +
      cut('M-42 -96L-44 -140L-20 -124C-8 -128 8 -128 20 -124L44 -140L42 -96C44 -66 20 -56 0 -56C-20 -56 -44 -66 -42 -96Z', c, {
        h: 3,
        inside: fill('M-38 -128L-38 -112L-26 -120ZM38 -128L38 -112L26 -120Z', '#ff9ab0'),
      }) +
      (o.eyes === 'shut'
        ? line('M-24 -94Q-16 -86 -8 -94M8 -94Q16 -86 24 -94', '#2a1433', 4)
        : fill(oval(-16, -94, 5, 7) + oval(16, -94, 5, 7), '#2a1433') + fill(oval(-14, -97, 2) + oval(18, -97, 2), '#ffffff')) +
      fill('M-4 -84L4 -84L0 -79Z', '#ff719c') +
      line('M0 -79Q-6 -72 -11 -76M0 -79Q6 -72 11 -76M-44 -86L-60 -90M-44 -80L-60 -78M44 -86L60 -90M44 -80L60 -78', '#2a1433', 2.4) +
      (o.over || ''),
    x,
    y,
    k,
  );
/// A little star of sugar.
const candy = (x, y, R, c, h = 3) =>
  again(
    'candy' + c + !!h,
    () => {
      const p = Array.from({ length: 14 }, (_, i) => {
        const a = (i * Math.PI) / 7,
          q = i % 2 ? 15 : 20;
        return [Math.cos(a) * q, Math.sin(a) * q];
      });
      return cut(S(p, true), radial([['#ffffff'], [mix(c, '#ffffff', 0.3), 1, 0.45], [mix(c, '#7a2a8a', 0.16)]]), { h: h && 3, rim: 0 });
    },
    x,
    y,
    R / 20,
  );
/// One of ../places as the ground, such as 'river-evening': its point (x, y) comes to the middle, k times as large, under a haze.
const hours = { day: 'm', evening: 'e', night: 'n' };
const place = (name, x = 1050, y = 600, k = 1, haze, o = 0.3) =>
  put(
    require('fs')
      .readFileSync(`${__dirname}/../places/bg_${name.replace(/-(.*)/, (_, hour) => '_' + hours[hour])}.svg`, 'utf8')
      .replace(/^[^]*?<svg[^>]*>/, '')
      .replace(/<\/svg>\s*$/, '')
      .replace(/(\bid="|url\(#|href="#)/g, '$1place-'),
    1050 - x * k,
    600 - y * k,
    k,
  ) + (haze ? `<rect width="2100" height="1200" fill="${haze}" opacity="${o}"/>` : '');
module.exports = {
  mouse,
  place,
  dog,
  soft,
  boat,
  glints,
  stall,
  crowd,
  cat,
  candy,
  sky,
  stars,
  sparks,
  scatter,
  rays,
  beam,
  cloud,
  ground,
  lantern,
  bulbs,
  flags,
  curtain,
  sheet,
  rules,
  petal,
  blossom,
  leaf,
  books,
};
