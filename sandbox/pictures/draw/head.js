// A head of the cast in any view and mood. The face is about (0, 0) and 190 units high, the chin at y = 95.
//   view  yaw -1..1 (to the viewer's left or right), pitch -1..1 (down or up)
//   eyes  open wide half happy calm wink      gaze [x, y], -1..1
//   mouth smile laugh open talk sing o soft smirk grin line      brows soft up firm worry
//   full  something to eat in the cheek that the head turns to
const { f, mix, each, S, bend, warp, star, oval, lin, radial, fill, line, clip, cut, put, limb } = require('./lib.js');
const hair = require('./hair.js');

// Both outlines have the same points; a head that turns lies between them.
const front = [
  [-69, -26],
  [-72, 14],
  [-70, 44],
  [-53, 64],
  [-39, 80],
  [-20, 93],
  [0, 93],
  [20, 93],
  [39, 80],
  [53, 64],
  [61, 54],
  [67, 42],
  [67, 24],
  [69, 16],
  [71, 6],
  [70, -6],
  [70, -14],
  [70, -24],
  [68, -34],
  [66, -84],
  [42, -124],
  [0, -124],
  [-42, -124],
  [-66, -84],
];
const side = [
  [-76, -26],
  [-79, 14],
  [-70, 44],
  [-50, 67],
  [-28, 85],
  [0, 96],
  [22, 96],
  [38, 96],
  [49, 84],
  [56, 66],
  [59, 53],
  [66, 42],
  [66, 27],
  [66, 18],
  [60, 10],
  [59, -2],
  [59, -14],
  [65, -20],
  [66, -36],
  [66, -84],
  [42, -124],
  [0, -124],
  [-42, -124],
  [-70, -84],
];
/// A full cheek: how far each point of the outline moves outwards.
const bulge = { 7: [2, 2], 8: [6, 5], 9: [14, 7], 10: [21, 6], 11: [25, 2], 12: [18, -2], 13: [12, -4], 14: [3, 0] };
/// What somebody's own jaw changes there.
const jawOf = (jaw, i) => {
  const k = i <= 6 ? i - 2 : 10 - i;
  return k < 0 || k > 4 ? [0, 0] : [(i < 6 ? -1 : 1) * (jaw[k][0] + front[k + 2][0]), jaw[k][1] - front[k + 2][1]];
};
const outline = (who, yaw, pitch, full) => {
  const t = Math.abs(yaw),
    s = yaw < 0 ? -1 : 1,
    p = front.map((a, i) => {
      const [bx, by] = (full && bulge[i]) || [0, 0],
        [jx, jy] = jawOf(who.jaw, i),
        [dx, dy] = [bx + jx, by + jy],
        y = a[1] + (side[i][1] - a[1]) * t + dy;
      return f(s * (a[0] + (side[i][0] - a[0]) * t + dx)) + ' ' + f(y > 30 ? y - (y - 30) * 0.07 * pitch : y);
    });
  let d = 'M' + p[0];
  for (let i = 1; i < 24; i += 3) d += `C${p[i]} ${p[i + 1]} ${p[(i + 2) % 24]}`;
  return d + 'Z';
};
/// Where a point of the front view goes when the head turns: what lies in the middle goes farthest.
const turned =
  (yaw, pitch, depth = 46) =>
  ([x, y]) => {
    const z = Math.max(0, 1 - (x / 108) ** 2) * Math.max(0.25, 1 - ((y + 10) / 190) ** 2);
    return [x + yaw * (depth * 0.56 * z - 6 * Math.max(0, (-x * Math.sign(yaw)) / 100)), y - pitch * depth * 0.34 * z];
  };

const between = (a, b, t) => a.map((v, i) => v + (b[i] - v) * t);
/// Points along a line of curves.
const along = (line, steps) => {
  const points = [line[0]];
  for (let i = 0; i + 3 < line.length; i += 3)
    for (let t = 1 / steps; t < 1.01; t += 1 / steps) {
      const [a, b, c] = [0, 1, 2].map(k => between(line[i + k], line[i + k + 1], t));
      points.push(between(between(a, b, t), between(b, c, t), t));
    }
  return points;
};
const curves = ([from, ...rest]) =>
  `M${f(from[0])} ${f(from[1])}` + rest.map((p, i) => (i % 3 ? ' ' : 'C') + `${f(p[0])} ${f(p[1])}`).join('');
/// A stroke of lashes follows the lid to the point `to`, bends, and ends in a tip; both are told from the corner of the eye.
const lash = (lid, from, to, width, bent, tip, ink) => {
  const corner = lid[lid.length - 1],
    at = ([x, y]) => [corner[0] + x, corner[1] + y],
    end = lid[to],
    pts = [
      ...lid.slice(from, to + 1),
      ...[0.33, 0.67, 1].map(t => between(between(end, at(bent), t), between(at(bent), at(tip), t), t)),
    ],
    n = pts.length - 1;
  const edge = pts.map((p, i) => {
    const [a, b] = [pts[Math.max(0, i - 1)], pts[Math.min(n, i + 1)]],
      l = Math.hypot(b[0] - a[0], b[1] - a[1]),
      k = Math.min(1, (i + 0.5) / 9) * Math.min(1, (n - i) / 4) ** 0.8; // Thin towards the nose, or the eye looks ringed.
    return [(b[1] - a[1]) / l, (a[0] - b[0]) / l].map(v => v * k);
  });
  const side = w => pts.map(([x, y], i) => [x + edge[i][0] * w, y + edge[i][1] * w]);
  return fill(S(side(width)) + S(side(-0.8).reverse()).replace('M', 'L') + 'Z', ink);
};
/// Drawn as the eye on the viewer's right; `m` mirrors it. The light stays on its side.
function eye(who, x, y, kx, m, kind, gaze) {
  const ink = '#2a1433',
    isMan = who.broad,
    open = { wide: 1.16, half: 0.62 }[kind] || 1;
  let s;
  if (kind === 'happy' || kind === 'wink')
    s = line('M24 6C17 -11 6 -15 -3 -15C-13 -15 -20 -8 -23 4', ink, 5.8) + (isMan ? '' : line('M24 6L31 2M20 -2L27 -7', ink, 3.6));
  else if (kind === 'calm')
    s = line('M24 0C16 13 -12 15 -22 2', ink, 5.6) + (isMan ? '' : line('M24 0L32 1M19 6L27 11M11 11L15 18', ink, 3.2));
  else {
    const [upper, lower] = who.lids.map(lid => lid.map(([a, b]) => [a, b < -3 ? -3 + (b + 3) * open : b])),
      lid = along(upper, 6),
      moved = (pts, dy) => pts.map(([a, b]) => [a, b + dy]),
      ball = curves([...upper, ...lower.slice(0, -1).reverse()]) + 'Z',
      c = who.eyes,
      deep = mix(c, '#1a0830', 0.78),
      iris = lin([
        mix(c, '#1a0830', 0.62),
        [mix(c, '#2a0c38', 0.28), 1, 0.45],
        [mix(c, '#ffffff', 0.12), 1, 0.78],
        mix(c, '#fff6d8', 0.62),
      ]),
      [top, bottom] = who.lids.map(lid => lid[3][1]),
      // The upper lid always covers a little of it, and white is seen on both sides.
      high = isMan ? 0.9 : Math.max(1, (bottom - top + 3) / 45),
      size = [isMan ? 0.88 : high - 0.1, high].map(k => Math.round(k * 100) / 100).join(' '),
      h = m ? -1 : 1,
      g = `translate(${f(h * gaze[0] * 6)} ${f(Math.min((top + bottom) / 2, 0) + gaze[1] * 5)})`;
    s =
      fill(ball, lin(['#c3b4e2', ['#f6f2ff', 1, 0.42], '#ffffff'])) +
      clip(
        ball,
        `<g transform="${g}"><g transform="scale(${size})">${fill(oval(0, 0, 17.2, 22.5), deep)}${fill(oval(0, 0.5, 15.2, 20.5), iris)}${fill(oval(0, -2.5, 6.4, 9.6), mix(c, '#14061f', 0.88))}${fill('M-12 5C-7 13 7 13 12 5C11 17 5.500 21 0 21C-5.500 21 -11 17 -12 5Z', mix(c, '#fff8e0', 0.66), 0.85)}${fill('M-7 11C-3 15 3 15 7 11C5.500 17 3 19 0 19C-3 19 -5.500 17 -7 11Z', '#ffffff', 0.55)}</g>${fill(oval(6 * h, -9.5, 6.2, 7.4), '#ffffff')}${fill(oval(-6.2 * h, 7.5, 3.1, 3.3), '#ffffff', 0.95)}</g>${fill(curves(moved(upper, 8)) + 'L40 -44L-40 -44Z', '#4a2f80', 0.32)}`,
      ) +
      line(curves(lower), mix(who.skin, '#5a2040', 0.62), 1.5) +
      (isMan
        ? lash(lid, 0, 11, 4.8, [1, -0.5], [5, -2.5], ink)
        : lash(lid, 0, 9, 6.6, [3.5, -4], [13, -10], ink) + lash(lid, 7, 11, 4.6, [1, 1.5], [9.5, -1], ink)) +
      line(S(moved(lid.slice(2, 11), isMan ? -8.5 : -10.5)), who.skinLine, 2, 0.65);
  }
  return `<g transform="translate(${f(x)} ${f(y)}) rotate(${f((m ? 1 : -1) * who.tilt * 0.7)}) scale(${f((m ? -1 : 1) * kx * 102) / 100} 1)">${s}</g>`;
}
const mouths = {
  // [upper line, opening, teeth, tongue]
  laugh: ['M-27 -8C-13 1 13 1 27 -8', 'M-24 -6C-12 1 12 1 24 -6C23 13 13 23 0 23C-13 23 -23 13 -24 -6Z', 1, 1],
  open: ['M-19 -5C-9 1 9 1 19 -5', 'M-16 -4C-8 1 8 1 16 -4C15 9 8 16 0 16C-8 16 -15 9 -16 -4Z', 1, 1],
  talk: ['M-14 -4C-5 0 6 0 14 -4', 'M-12 -3C-5 0 6 0 12 -3C11 6 7 11 0 11C-7 11 -11 6 -12 -3Z', 0, 1],
  sing: ['', 'M-11 -6C-5 -10 6 -10 12 -6C14 6 9 18 0 18C-9 18 -13 6 -11 -6Z', 1, 1],
  o: ['', oval(0, 2, 7, 8.5), 0, 0],
  grin: ['M-25 -7C-12 1 12 1 25 -7', 'M-22 -5C-11 1 11 1 22 -5C20 6 10 11 0 11C-10 11 -20 6 -22 -5Z', 2, 0],
  smile: ['M-18 -4C-8 5 8 5 18 -4'],
  soft: ['M-12 -1C-5 4 5 4 12 -1'],
  smirk: ['M-14 2C-4 5 9 3 17 -6'],
  line: ['M-11 1C-4 -1 5 -1 11 1'],
};
function mouth(kind) {
  const [u, hole, teeth, tongue] = mouths[kind],
    dark = '#7d2038';
  return (
    (hole
      ? fill(hole, '#8c2440') +
        clip(
          hole,
          (tongue ? fill(oval(1, kind === 'laugh' ? 23 : 16, 15, 9), '#ff8797') : '') +
            (teeth ? fill(teeth === 2 ? 'M-30 -12L30 -12L30 14L-30 14Z' : 'M-30 -12L30 -12L26 1C12 6 -12 6 -26 1Z', '#fffdf8') : ''),
        )
      : '') +
    (u ? line(u, dark, hole ? 3.2 : 3.8) : line(hole, dark, 2.4)) +
    (hole && kind !== 'grin' ? '' : line(kind === 'grin' ? 'M-6 17C-2 19 3 19 7 17' : 'M-6 13C-2 15 3 15 7 13', dark, 2, 0.3))
  );
}

function head(who, o = {}) {
  const {
    yaw = 0,
    pitch = 0,
    eyes = 'open',
    gaze = [0, 0],
    brows = 'soft',
    wears = who.wears,
    hat = '',
    over = hat,
    back,
    blush = 0.32,
    light,
  } = o;
  const t = Math.abs(yaw),
    s = yaw < 0 ? -1 : 1,
    to = turned(yaw, pitch),
    face = outline(who, yaw, pitch, o.full),
    up = -pitch;
  const skin = lin([who.skin, [who.skin, 1, 0.6], mix(who.skin, '#e88f8f', 0.18)]),
    far = s * (33 + 9 * t),
    near = -s * (33 - 21 * t);
  const place = right => {
    const isFar = (right ? 1 : -1) === s;
    return [isFar ? far : near, 13 + up * 9, isFar ? 1 - 0.24 * t : 1 + 0.02 * t];
  };
  const one = right => {
    const [x, y, k] = place(right);
    return eye(who, x, y, k, !right, eyes === 'wink' && (o.winks || 'right') !== (right ? 'right' : 'left') ? 'open' : eyes, gaze);
  };
  const brow = right => {
    const [x, , k] = place(right),
      m = right ? -1 : 1,
      [dy, a0] = { soft: [0, 0], up: [-8, -3], firm: [5, 11], worry: [-3, -12] }[o[right ? 'browR' : 'browL'] || brows];
    const [a, b, c, d] = who.brows.map(([bx, by]) => [33 - bx, by + 38]),
      w = who.broad ? 6 : 4,
      path = `M${f(a[0])} ${f(a[1])}C${f(b[0])} ${f(b[1] - w / 2)} ${f(c[0])} ${f(c[1] - w / 2)} ${f(d[0])} ${f(d[1])}C${f(c[0])} ${f(c[1] + w / 2)} ${f(b[0])} ${f(b[1] + w / 2)} ${f(a[0])} ${f(a[1])}Z`;
    return `<g transform="translate(${f(x)} ${f(-38 + dy + up * 7)}) rotate(${m * a0}) scale(${f(m * k * 100) / 100} 1)">${fill(path, who.hairLine)}${line(path, who.hairLine, 2)}</g>`;
  };
  const ear = (x, m) =>
    `<g transform="translate(${f(x)} ${f(14 + up * -4)}) scale(${m} 1)">${fill(oval(0, 0, 12, 19), mix(who.skin, who.skinShade, 0.5))}${line('M6 -7C1 -11 -5 -6 -5 2C-5 9 0 12 3 9', who.skinLine, 2.2, 0.7)}</g>`;
  const cheek = (x, k) =>
    fill(oval(x, 45 + up * 10, 19 * k, 12), radial([['#ff5f7f'], ['#ff5f7f', 0.6, 0.5], ['#ff5f7f', 0]]), blush * 1.3) +
    line(
      `M${f(x - 7 * k)} ${f(48 + up * 10)}l${f(3 * k)} -6M${f(x)} ${f(48 + up * 10)}l${f(3 * k)} -6M${f(x + 7 * k)} ${f(48 + up * 10)}l${f(3 * k)} -6`,
      '#ff5d74',
      1.7,
      blush,
    );
  const glasses = () => {
    const ring = right => {
        const [x, y, k] = place(right);
        return (
          fill(oval(x, y, 30 * k, 29), '#dff0ff', 0.16) +
          line(oval(x, y, 30 * k, 29), '#2a1f3f', 4.6) +
          line(`M${f(x - 12 * k)} ${f(y - 12)}L${f(x - 4 * k)} ${f(y - 18)}`, '#ffffff', 3, 0.8)
        );
      },
      [a, y, ka] = place(0),
      [b, , kb] = place(1);
    return (
      ring(0) +
      ring(1) +
      line(`M${f(a + 30 * ka)} ${f(y - 3)}C${f(a + 33)} ${f(y - 8)} ${f(b - 33)} ${f(y - 8)} ${f(b - 30 * kb)} ${f(y - 3)}`, '#2a1f3f', 4.4)
    );
  };
  const temple = () => {
    const [x, y, k] = place(s < 0);
    return (
      line(`M${f(x - s * 30 * k)} ${f(y - 3)}L${-78 * s} ${f(y - 9)}`, '#2a1f3f', 4.4) +
      (t < 0.3 ? line(`M${f(-x + s * 30 * k)} ${f(y - 3)}L${78 * s} ${f(y - 9)}`, '#2a1f3f', 4.4) : '')
    );
  };
  const pads = who.id === 9 ? '#f0853a' : who.theme,
    pale = mix(pads, '#ffffff', 0.55),
    q = mix(pads, '#ffffff', 0.2); // Yellow on yellow wouldn't be seen.
  const extras = {
    '': '',
    glasses: '',
    star: put(
      cut(star(0, 0, 26, 0.48), '#ffd65c', { h: 3 }) +
        each(5, i => {
          const a = ((i * 72 - 90) * Math.PI) / 180,
            b = a + 0.628;
          return fill(
            `M0 0L${f(Math.cos(a) * 26)} ${f(Math.sin(a) * 26)}L${f(Math.cos(b) * 12.5)} ${f(Math.sin(b) * 12.5)}Z`,
            '#f0a02e',
            0.65,
          );
        }),
      ...to([50, -70]),
      1,
      14,
    ),
    earring: (() => {
      const x = s > 0 ? -72 + 4 * t : -72 + 16 * t;
      return (
        line(`M${f(x)} 36L${f(x)} 46`, '#d8fff4', 2) +
        cut(`M${f(x)} 44L${f(x + 8)} 59L${f(x)} 74L${f(x - 8)} 59Z`, '#33ffcc', { h: 2 }) +
        fill(`M${f(x)} 44L${f(x + 8)} 59L${f(x)} 59Z`, '#d8fff4')
      );
    })(),
    headphones: (() => {
      const cup = (x, k, m) =>
        cut(oval(x, 12, 17 * k, 33), lin([pale, q]), { h: 4 }) +
        fill(oval(x + 3 * m, 12, 10 * k, 22), q) +
        fill(oval(x + 3 * m, 12, 5 * k, 12), pads);
      const a = s > 0 ? -102 : 102,
        b = -a;
      return (
        line(warp('M-100 -6C-108 -96 -64 -152 0 -152C64 -152 108 -96 100 -6', to), mix(pads, '#ffffff', 0.3), 15) +
        line(warp('M-100 -6C-108 -96 -64 -154 0 -154C64 -154 108 -96 100 -6', to), pale, 8) +
        cup(a + s * 10 * t, 1 + 0.35 * t, s) +
        (t < 0.75 ? cup(b - s * 2 * t, 1 - t, -s) : '')
      );
    })(),
  };
  const behind =
    back === ''
      ? ''
      : back
        ? cut(
            warp(back, ([x, y]) => [x - yaw * 10, y]),
            lin([who.hairDark, mix(who.hairDark, who.hair, 0.6)]),
            { h: 5 },
          )
        : hair.rim(who, yaw, to, !!hat) + hair.behind(who, yaw);
  const faceSvg =
    ear(-s * (70 - 3 * t), s) +
    (t < 0.3 ? ear(s * 70, -s) : '') +
    fill(face, skin) +
    clip(
      face,
      put(hair.shadow(who, to), 3 * s, 9) +
        (light
          ? fill(
              oval(light[1], light[2], 80, 80),
              require('./lib.js').radial([
                [light[0], light[3] || 0.7],
                [light[0], 0],
              ]),
            )
          : ''),
    ) +
    clip(
      face,
      cheek(-s * (49 - 18 * t), 1) + (o.full ? cheek(s * 67, 1.2) : cheek(s * (49 + 6 * t), 1 - 0.4 * t)),
    ) +
    (o.full ? line(warp('M47 72C40 63 39 51 44 43', ([x, y]) => [s * x, y + up * 10]), who.skinLine, 2.4, 0.6) : '') +
    (wears === 'glasses' ? temple() : '') +
    one(0) +
    one(1) +
    who.dots.map(dot => fill(oval(...to(dot), who.dots.length > 1 ? 1.8 : 2.2), mix(who.skin, '#6a2a30', who.dots.length > 1 ? 0.45 : 0.85))).join('') +
    put(
      line(who.nose, mix(who.skinLine, '#7d2038', 0.2), 2.4) + fill(oval(0.5, 35, 1.9, 2.6), '#ffffff', 0.75),
      s * 24 * t,
      up * 12,
      1,
      0,
      s < 0,
    ) +
    `<g transform="translate(${f(s * 25 * t)} ${f(63 + up * 11)}) scale(${f((o.mouthFlip ? -1 : 1) * (100 - 13 * t) * who.mouth) / 100} 1)">${mouth(o.mouth || 'smile')}</g>` +
    brow(0) +
    brow(1);
  const frontSvg =
    extras[wears === 'earring' ? 'earring' : ''] +
    hair.inFront(who, to, !!hat, !!over) +
    put(brow(0) + brow(1), 0, 0).replace('<g', '<g opacity=".35"') +
    (wears === 'glasses' ? glasses() : '') +
    (wears === 'star' || wears === 'headphones' ? extras[wears] : '') +
    over;
  return { behind, face: faceSvg, front: frontSvg };
}
/// A long lock of hair along points, for tails and for wind.
const tress = (who, pts, w, o = {}) => {
  const b = bend(pts, 5),
    n = b.length - 1,
    W = b.map((_, i) => {
      const t = i / n;
      return Math.max(1, w * (0.5 + 0.5 * Math.sin((Math.min(1, t * 2.2) * Math.PI) / 2)) * (t < 0.5 ? 1 : 1 - ((t - 0.5) / 0.5) ** 1.7));
    });
  const off = k =>
    S(
      b
        .map((p, i) => {
          const a = b[Math.max(0, i - 1)],
            c = b[Math.min(n, i + 1)],
            l = Math.hypot(c[0] - a[0], c[1] - a[1]) || 1;
          return [p[0] + ((c[1] - a[1]) / l) * W[i] * k, p[1] - ((c[0] - a[0]) / l) * W[i] * k];
        })
        .slice(0, -1),
    );
  const [u, v] = o.front ? [who.hair, who.hairLight] : [who.hairDark, mix(who.hairDark, who.hair, 0.75)];
  return cut(limb(b, W), lin([u, v], o.a || 90), { h: 4 }) + line(off(0.22) + off(-0.2), who.hairLine, 2, 0.5);
};
/// Long hair as one sheet along points, with widths, that ends in n tips.
const mane = (who, pts, w, n = 5, o = {}) => {
  const b = bend(pts, 4),
    m = b.length - 1,
    W = b.map((_, i) => {
      const t = (i / m) * (w.length - 1),
        k = Math.min(w.length - 2, Math.floor(t));
      return w[k] + (w[k + 1] - w[k]) * (t - k);
    });
  const at = (i, v) => {
    const p = b[i],
      a = b[Math.max(0, i - 1)],
      c = b[Math.min(m, i + 1)],
      l = Math.hypot(c[0] - a[0], c[1] - a[1]) || 1,
      d = [(c[0] - a[0]) / l, (c[1] - a[1]) / l];
    return [p[0] + d[1] * W[i] * v, p[1] - d[0] * W[i] * v, d];
  };
  const e = m - 2,
    L = [],
    R = [];
  for (let i = 0; i <= e; i++) {
    L.push(at(i, 0.5));
    R.push(at(i, -0.5));
  }
  const [ex, ey, dir] = at(m, 0),
    len = Math.hypot(b[m][0] - b[e][0], b[m][1] - b[e][1]);
  let d = S(L.map(p => [p[0], p[1]]));
  for (let i = 0; i < n; i++) {
    const v = 0.5 - (i + 0.5) / n,
      v1 = 0.5 - (i + 1) / n,
      v0 = 0.5 - i / n,
      k = len * (0.75 + (0.5 * ((i * 7 + 3) % 5)) / 5),
      tip = at(e, v * 1.25),
      q = [tip[0] + tip[2][0] * k + (ex - at(e, 0)[0]) * 0.25, tip[1] + tip[2][1] * k + (ey - at(e, 0)[1]) * 0.25],
      a = at(e, v0 * 0.98),
      z = at(e, v1),
      back = i < n - 1 ? 0.16 * len : 0,
      zz = [z[0] - z[2][0] * back, z[1] - z[2][1] * back];
    d += `Q${f(a[0] + a[2][0] * k * 0.6)} ${f(a[1] + a[2][1] * k * 0.6)} ${f(q[0])} ${f(q[1])}Q${f(z[0] + z[2][0] * k * 0.45)} ${f(z[1] + z[2][1] * k * 0.45)} ${f(zz[0])} ${f(zz[1])}`;
  }
  d += S(R.reverse().map(p => [p[0], p[1]])).replace('M', 'L') + 'Z';
  const strand = v => S(Array.from({ length: e + 1 }, (_, i) => at(i, v).slice(0, 2)).slice(1)),
    [u, z] = o.front ? [who.hair, who.hairLight] : [who.hairDark, mix(who.hair, who.hairDark, 0.3)];
  return (
    cut(d, lin([u, z], o.a === undefined ? (Math.atan2(b[m][1] - b[0][1], b[m][0] - b[0][0]) * 180) / Math.PI : o.a), { h: 5 }) +
    [-0.3, -0.08, 0.16, 0.36]
      .map((v, i) => line(strand(v), i % 2 ? who.hairLight : who.hairLine, i % 2 ? 3 : 2.2, i % 2 ? 0.35 : 0.5))
      .join('')
  );
};

/// Long hair that falls open on both sides.
const openHair = who =>
  [-1, 1]
    .map(side =>
      mane(
        who,
        [
          [10, -60],
          [60, 100],
          [90, 260],
          [120, 420],
        ].map(([x, y]) => [side * x, y]),
        [190, 200, 170, 120],
        6,
      ),
    )
    .join('');
module.exports = { head, tress, mane, openHair };
