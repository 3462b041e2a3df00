// Hands, arms, clothes, and the whole figure. In its units, the face is 210 high, the shoulders lie at y = 175.
const { f, mix, rad, each, P, S, warp, limb, star, oval, box, lin, fill, line, clip, cut, put, within } = require('./lib.js');
const { head } = require('./head.js');
const sleeve = require('./sleeve.js');

// ---- hands: the wrist at (0, 0), fingers upwards, the thumb to the right
/// Four letters for the fingers from the thumb on (u up, h half bent, c curled), then the thumb: out side in up none.
/// "uuuu out" waves, "uccc in" points, "cccc in" is a fist. Besides: "grip" round something upright, "hold" between thumb and
/// forefinger, "thumb" is the thumb alone, "flat" with the palm up or on something, seen from its side; "pray" is half of two joined hands; '' is none, for hands that nobody sees.
function hand(c, pose) {
  if (!pose) return '';
  const skin = lin([c.skin, [c.skin, 1, 0.55], mix(c.skin, c.shade, 0.7)]),
    tip = lin([c.light, c.skin]),
    ln = c.line,
    edge = d => fill(d, tip) + line(d, ln, 2);
  const finger = (x, y, a, l, a2, l2, w) => {
    const q = [x + Math.sin(rad(a)) * l, y - Math.cos(rad(a)) * l];
    return limb([[x, y], q, [q[0] + Math.sin(rad(a2)) * l2, q[1] - Math.cos(rad(a2)) * l2]], [w, w * 0.98, w * 0.8], 0.9);
  };
  if (pose === 'grip' || pose === 'round') {
    const far = pose === 'round';
    const palm = 'M-17 6C-24 -10 -32 -30 -30 -52C-28 -74 -6 -80 16 -76C34 -72 38 -50 36 -30C34 -12 22 -4 17 6Z';
    return (
      edge(palm) +
      [3, 2, 1, 0]
        .map(i =>
          edge(
            limb(
              [
                [33 - i, -65 + i * 15.5],
                [8, -70 + i * 16],
                [far ? -34 + i * 2 : -20 + i, -62 + i * 15],
              ],
              [15, 17.5, 15],
              0.9,
              0.6,
            ),
          ),
        )
        .join('') +
      (far
        ? ''
        : edge(
            limb(
              [
                [-16, -8],
                [-25, -34],
                [-14, -60],
              ],
              [20, 18, 14],
              0.9,
              0.3,
            ),
          ))
    );
  }
  if (pose === 'hold')
    return (
      edge(finger(-24, -58, -6, 24, 30, 20, 14.5)) +
      edge(finger(-10, -66, 4, 28, 38, 24, 15.5)) +
      edge(finger(6, -70, 14, 30, 48, 26, 16)) +
      edge(
        limb(
          [
            [28, -22],
            [42, -52],
            [46, -84],
          ],
          [20, 18, 13],
          0.9,
          0.3,
        ),
      ) +
      edge(finger(20, -66, 20, 30, 52, 24, 16)) +
      fill('M-17 8C-26 -14 -36 -38 -33 -60C-20 -78 16 -80 30 -68C32 -48 38 -34 33 -18C28 -8 20 0 17 8Z', skin) +
      line('M-17 6C-26 -14 -36 -38 -33 -60M17 6C21 0 27 -7 32 -16', ln, 2.2)
    );
  if (pose === 'flat')
    return (
      edge(
        limb(
          [
            [2, -30],
            [26, -58],
            [34, -84],
          ],
          [20, 17, 13],
          0.9,
          0.3,
        ),
      ) +
      [
        [10, -60, 12],
        [2, -62, 6],
        [-6, -62, 0],
        [-14, -58, -6],
      ]
        .map(([x, y, a], i) => edge(finger(x, y, a, 30 - i, a - 12, 27 - i * 2, 15)))
        .join('') +
      fill('M-15 8C-22 -16 -26 -40 -22 -66C-12 -74 10 -76 18 -66C24 -44 20 -10 15 8Z', skin) +
      line('M-15 6C-22 -16 -26 -40 -22 -62M15 6C18 -6 20 -20 20 -30', ln, 2.2)
    );
  if (pose === 'thumb')
    return (
      edge(
        limb(
          [
            [14, -10],
            [34, -40],
            [24, -78],
          ],
          [30, 22, 15],
          0.9,
          0.8,
        ),
      ) + fill(oval(9, -9, 17, 15), c.skin)
    );
  if (pose === 'pray')
    return (
      fill('M-16 8C-28 -16 -32 -50 -28 -78C-25 -104 -15 -138 -5 -147C3 -150 9 -142 9 -130L11 8Z', skin) +
      line(
        'M-16 6C-28 -16 -32 -50 -28 -78C-25 -104 -15 -138 -5 -147C3 -150 9 -142 9 -130L11 4M-25 -66C-15 -72 -10 -106 -8 -134M-21 -34C-12 -40 -6 -46 -2 -60',
        ln,
        2,
      )
    );
  const [fingers, thumb] = pose.split(' '),
    F = [
      [23, -64, 13, 27, 24, 16],
      [7, -70, 3, 30, 27, 16.5],
      [-9, -68, -6, 28, 25, 15.5],
      [-24, -59, -15, 22, 20, 14.5],
    ];
  const up = F.map(([x, y, a, l, l2, w], i) =>
    fingers[i] === 'u'
      ? edge(finger(x, y, a, l, a * 1.1, l2, w))
      : fingers[i] === 'h'
        ? edge(finger(x, y, a * 0.6, l * 0.8, a * 0.3 - 4, l2 * 0.45, w))
        : '',
  )
    .reverse()
    .join('');
  const curled = F.map(([x, y, , , , w], i) =>
    fingers[i] === 'c'
      ? edge(
          limb(
            [
              [x * 1.04, y - 3],
              [x * 1.02, y + 12],
              [x * 0.92 + 1, y + 29],
            ],
            [w + 2, w + 3.5, w + 1],
            0.8,
            0.7,
          ),
        )
      : '',
  )
    .reverse()
    .join('');
  const T = {
    out: [
      [20, -14],
      [46, -38],
      [63, -64],
    ],
    side: [
      [24, -20],
      [52, -32],
      [84, -34],
    ],
    up: [
      [24, -18],
      [38, -46],
      [38, -78],
    ],
    rest: [
      [20, -12],
      [39, -42],
      [41, -72],
    ],
  }[thumb];
  const across = 'M12 0C28 -4 41 -16 40 -32C39 -45 24 -50 8 -49C-6 -49 -15 -45 -15 -37C-14 -28 -4 -27 8 -28C14 -28 17 -25 15 -17';
  const t =
      thumb === 'in'
        ? fill(across + 'Z', lin([c.light, [c.skin, 1, 0.6], mix(c.skin, c.shade, 0.42)])) + line(across + 'M-11 -41C-7 -44 -2 -43 -1 -37', ln, 2)
        : T
          ? edge(limb(T, [27, 19.5, 15], 0.9, 0.3))
          : '',
    palm = 'M-17 8C-26 -14 -36 -38 -33 -60C-20 -77 16 -79 31 -66C33 -48 38 -34 33 -18C28 -8 20 0 17 8Z';
  return (
    up +
    (thumb === 'in' ? '' : t) +
    fill(palm, skin) +
    line('M-17 6C-26 -14 -36 -38 -33 -58M17 6C21 0 25 -5 28 -10' + (T ? '' : 'M28 -10C37 -26 34 -46 31 -62'), ln, 2.2) +
    (fingers === 'uuuu' && thumb !== 'none' && !c.back ? line('M23 -49C10 -46 3 -32 7 -14M-25 -45C-14 -52 -2 -53 6 -60', ln, 2, 0.4) : '') +
    curled +
    (thumb === 'in' ? t : '')
  );
}
const glove = (c = '#fff6ee') => ({
  skin: mix(c, '#ffffff', 0.1),
  light: mix(c, '#ffffff', 0.45),
  shade: mix(c, '#2a1a5a', 0.3),
  line: mix(c, '#2a1a5a', 0.55),
  back: 1,
});
const bare = who => ({ skin: who.skin, light: who.skinLight, shade: mix(who.skin, who.skinShade, 0.55), line: who.skinLine });

// ---- arms
const cloth = (c, dark = '#1b1148', light = '#ffffff') => ({
  c,
  fill: c,
  shade: mix(c, dark, 0.42),
  line: mix(c, dark, 0.55),
  light: mix(c, light, 0.45),
});

/// Where the elbow goes, so that the hand reaches its place; `bow` is the side it points to.
function elbow(a, b, u, l, bow) {
  const dx = b[0] - a[0],
    dy = b[1] - a[1],
    d = Math.min(Math.hypot(dx, dy), u + l - 1),
    t = Math.hypot(dx, dy) || 1,
    x = (u * u - l * l + d * d) / (2 * d),
    h = Math.sqrt(Math.max(0, u * u - x * x));
  return [a[0] + (dx / t) * x - (dy / t) * h * bow, a[1] + (dy / t) * x + (dx / t) * h * bow];
}

/// o: to [x, y] the wrist; the elbow points outwards, or inward; hand, turn (degrees), flip; sleeve {c, w, upTo 0..1, cuff}; holds, over: drawings about the wrist, behind and before the hand;
/// carries: one that lies in the palm, under the thumb; upright: what it holds doesn't turn with it.
function arm(who, s, S0, o) {
  const k = (who.broad ? 1.06 : 1) * (o.long || 1),
    pair = [1, -1].map(b => elbow(S0, o.to, 182 * k, 168 * k, b)).sort((a, b) => (b[0] - a[0]) * s),
    E = o.elbow || pair[o.inward ? 1 : 0],
    d = Math.hypot(o.to[0] - E[0], o.to[1] - E[1]) || 1,
    H = o.elbow ? o.to : [E[0] + ((o.to[0] - E[0]) / d) * Math.min(d, 168 * k), E[1] + ((o.to[1] - E[1]) / d) * Math.min(d, 168 * k)];
  const c = o.glove ? glove(o.glove) : bare(who),
    dir = (Math.atan2(H[0] - E[0], E[1] - H[1]) * 180) / Math.PI,
    v = o.sleeve,
    T = v && v.upTo !== undefined ? v.upTo : 1;
  const at = t =>
    t <= 0.5
      ? [S0[0] + (E[0] - S0[0]) * t * 2, S0[1] + (E[1] - S0[1]) * t * 2]
      : [E[0] + (H[0] - E[0]) * (t * 2 - 1), E[1] + (H[1] - E[1]) * (t * 2 - 1)];
  let out = v && v.under ? v.under({ S: S0, E, H, at: t => at(Math.min(t, T)), dir }) : ''; // It hangs from the sleeve, not from the bare arm.
  const skin = { fill: who.skin, shade: who.skinShade, line: who.skinLine },
    skinWidth = who.broad ? [v ? 40 : 60, 52, 40] : [v ? 34 : 50, 43, 33];
  const skinArm = sleeve(S0, E, H, skin, { w: skinWidth, h: v && T > 0.9 ? 0 : 5, plain: 1, cap: 0 });
  if (!v || T < 1) out += skinArm;
  const z = (o.size || 1) * (who.broad ? 1.08 : 1),
    at0 = (t, a, m) => put(t || '', H[0], H[1], z, a, m),
    turned = dir + (o.turn || 0),
    m = o.flip === undefined ? s > 0 : o.flip,
    palm = o.flip === undefined && o.hand === 'grip' ? !m : m, // Its thumb is drawn on the left, and belongs on the side of the face.
    thing = t => (t ? (o.upright ? at0(t, 0, 0) : at0(t, turned, m)) : '');
  const wrist =
    thing(o.holds) +
    at0(hand(c, o.hand === undefined ? 'hhhh rest' : o.hand), turned, palm) +
    (o.over ? at0(o.over, turned, m) : '') +
    (o.carries ? thing(o.carries) + at0(hand(c, 'thumb'), turned, m) : '');
  const cuffAt = (t, w, col, len = 22) => {
    const p = at(t),
      q = at(t - 0.02),
      a = Math.atan2(p[1] - q[1], p[0] - q[0]);
    return put(
      cut(box(-len / 2, -w / 2, len, w, 6), lin([mix(col, '#ffffff', 0.25), col, mix(col, '#1b1148', 0.3)], 90), { h: 3 }),
      p[0],
      p[1],
      1,
      (a * 180) / Math.PI,
    );
  };
  // A bare forearm that is folded back before the upper arm lies on its sleeve.
  const isFolded = v && !v.over && T > 0.5 && T < 0.99 && Math.hypot(H[0] - S0[0], H[1] - S0[1]) < 70,
    last = o.handLast ? '' : wrist;
  if (!isFolded) out += last;
  if (v) {
    const m = cloth(v.c),
      e = at(T),
      w = v.w || [66, 58, 44];
    out +=
      T >= 0.99
        ? sleeve(S0, E, H, m, { ...v, w })
        : T > 0.5
          ? sleeve(S0, E, e, m, { ...v, w })
          : sleeve(S0, at(T / 2), e, m, { ...v, w, plain: 1 });
    if (isFolded)
      out += sleeve(at(T), at((T + 1) / 2), H, skin, { w: [skinWidth[1], skinWidth[2], skinWidth[2]], plain: 1, cap: 0 }) + last;
    if (v.cuff) out += cuffAt(T, (T > 0.5 ? w[2] : w[1]) + 6, v.cuff, v.cuffLong);
    if (v.over) out += v.over({ S: S0, E, H, at, dir });
  }
  return [out, o.handLast ? wrist : ''];
}

/// Arms that have nothing else to do; s is -1 for the viewer's left, 1 for the right.
const rests = {
  waist: s => ({ to: [s * 98, 402], elbow: [s * 226, 308], hand: 'cccc none', turn: s * 60, flip: s < 0 }),
  back: s => ({ to: [s * 50, 436], elbow: [s * 178, 358], hand: '', behind: 1 }),
  heart: s => ({ to: [s * 44, 308], elbow: [s * 176, 372], hand: 'hhhh rest', turn: s * 8, flip: s > 0, last: 1 }),
};

// ---- legs
const shoes = {
  // about the ankle, the toe to the right
  sneaker: c =>
    cut('M-24 -22L20 -24C24 -4 44 4 66 8C78 12 80 24 76 32L-28 32C-32 12 -30 -8 -24 -22Z', lin([mix(c, '#ffffff', 0.3), c]), {
      h: 4,
      inside: fill(box(-34, 20, 120, 14), '#ffffff') + fill(box(-34, 28, 120, 6), mix(c, '#1b1148', 0.4)),
    }) +
    line('M14 -8L28 -14M22 0L36 -6M32 6L44 -1', '#ffffff', 4) +
    line('M-22 -20L18 -22', mix(c, '#1b1148', 0.35), 4),
  boot: c =>
    cut('M-28 -66L26 -66C24 -30 26 -8 48 2C68 6 78 14 78 32L-28 32Z', lin([mix(c, '#ffffff', 0.2), c, mix(c, '#1b1148', 0.3)]), {
      h: 4,
      inside: fill(box(-34, 24, 120, 10), mix(c, '#1b1148', 0.6)),
    }) + line('M-27 -54L26 -54', mix(c, '#ffffff', 0.4), 4),
  shoe: c =>
    cut('M-24 -8C-10 -2 10 -4 22 -12C34 2 54 6 72 14C80 18 80 28 76 32L-26 32C-30 16 -28 2 -24 -8Z', lin([mix(c, '#ffffff', 0.25), c]), {
      h: 4,
      inside: fill(box(-34, 26, 120, 8), mix(c, '#1b1148', 0.5)),
    }),
  heel: c =>
    cut(
      'M-22 -10C-8 0 12 0 24 -8C36 8 56 16 78 26C80 32 74 34 66 34L30 32C10 26 -4 18 -14 16L-18 44L-24 44C-28 20 -28 4 -22 -10Z',
      lin([mix(c, '#ffffff', 0.35), c]),
      { h: 3 },
    ),
  foot: (c, w) =>
    fill('M-18 -24L18 -26C22 -6 44 6 62 14C74 20 72 30 62 30L-20 30C-28 18 -24 -4 -18 -24Z', w.skin) +
    line(
      'M-18 -20C-24 0 -28 18 -20 30L62 30C72 30 74 20 62 14C44 6 22 -6 18 -22M56 30C58 26 58 22 54 20M46 30C48 25 47 20 43 18',
      w.skinLine,
      2.2,
    ),
};
/// c: colour of trousers or stockings, none for bare; w [thigh, knee, ankle]; shoe [kind, colour]; turn of the foot, flip; upTo: where trousers end.
function leg(who, hip, knee, ankle, o = {}) {
  const w = o.w || (who.broad ? [100, 76, 50] : [94, 68, 42]),
    d = (Math.atan2(ankle[0] - knee[0], ankle[1] - knee[1]) * -180) / Math.PI,
    skin = { fill: who.skin, shade: who.skinShade, line: who.skinLine },
    T = o.upTo === undefined ? 1 : o.upTo;
  const foot = o.shoe ? put(shoes[o.shoe[0]](o.shoe[1], who), ankle[0], ankle[1], o.size || 1, d + (o.turn || 0), o.flip) : '';
  const to = T > 0.5 ? [knee[0] + (ankle[0] - knee[0]) * (T * 2 - 1), knee[1] + (ankle[1] - knee[1]) * (T * 2 - 1)] : null;
  return (
    (o.c && T === 1 ? '' : sleeve(hip, knee, ankle, skin, { w: w.map(x => x * 0.92), plain: 1, cap: 0, shadeSide: o.shadeSide })) +
    (o.shoe && o.shoe[0] === 'boot' ? '' : foot) +
    (o.c
      ? to
        ? sleeve(hip, knee, to, cloth(o.c), { w, cap: 0, shadeSide: o.shadeSide, pattern: o.pattern })
        : sleeve(
            hip,
            [(hip[0] + knee[0]) / 2, (hip[1] + knee[1]) / 2],
            [hip[0] + (knee[0] - hip[0]) * T * 2, hip[1] + (knee[1] - hip[1]) * T * 2],
            cloth(o.c),
            { w: [w[0] * 1.08, w[0] * 1.05, w[0] * 1.08], plain: 1, cap: 0, shadeSide: o.shadeSide },
          )
      : '') +
    (o.shoe && o.shoe[0] === 'boot' ? foot : '')
  );
}

/// The hanging part of a kimono's sleeve; use as `under` of a sleeve.
const tamoto =
  (c, len = 130, inside = '', to = 0.82) =>
  ({ E, at }) => {
    const a = at(0.5),
      b = at(to),
      x = [Math.min(a[0], b[0]) - 44, Math.max(a[0], b[0]) + 44],
      y = Math.max(a[1], b[1]) + len,
      up = a[1] - b[1] > 60,
      wide = Math.abs(a[0] - b[0]) > 84,
      l = up ? b[0] - 42 : wide ? Math.min(a[0], b[0]) : x[0],
      r = up ? b[0] + 42 : wide ? Math.max(a[0], b[0]) : x[1],
      [ly, ry] = up ? [b[1], b[1]] : a[0] < b[0] ? [a[1], b[1]] : [b[1], a[1]];
    return cut(
      `M${f(l)} ${f(ly)}L${f(r)} ${f(ry)}C${f(x[1] + 6)} ${f(ry + (y - ry) * 0.4)} ${f(x[1] + 10)} ${f(y - 40)} ${f(x[1] - 4)} ${f(y)}C${f(x[1] - 40)} ${f(y + 16)} ${f(x[0] + 40)} ${f(y + 16)} ${f(x[0] + 4)} ${f(y)}C${f(x[0] - 10)} ${f(y - 40)} ${f(x[0] - 4)} ${f(ly + (y - ly) * 0.4)} ${f(l)} ${f(ly)}Z`,
      lin([c, mix(c, '#1b1148', 0.22)]),
      {
        h: 6,
        inside:
          put(inside, (x[0] + x[1]) / 2, y - 54) +
          fill(
            `M${f(x[0])} ${f(y - 14)}C${f(x[0] + 40)} ${f(y + 4)} ${f(x[1] - 40)} ${f(y + 4)} ${f(x[1])} ${f(y - 14)}L${f(x[1])} ${f(y + 20)}L${f(x[0])} ${f(y + 20)}Z`,
            '#ffffff',
            0.3,
          ),
      },
    );
  };

// ---- clothes, about the pit of the neck; shoulders at (+-112, 20), waist at y = 228, hips at y = 340
const half = (d, s) => (s < 0 ? d : warp(d, ([x, y]) => [-x, y]));
const side = g => g(-1) + g(1);
const trunk =
  'M-36 -14C-64 2 -96 6 -114 18C-134 30 -138 58 -128 92L-102 122C-98 170 -82 196 -80 230C-84 272 -102 306 -110 356L-126 660L126 660L110 356C102 306 84 272 80 230C82 196 98 170 102 122L128 92C138 58 134 30 114 18C96 6 64 2 36 -14C20 -2 -20 -2 -36 -14Z';
const front1 =
  'M-36 -14C-64 2 -96 6 -114 18C-134 30 -138 58 -128 92L-102 122C-98 170 -82 196 -80 230C-84 272 -102 306 -110 356L-126 660L2 660L2 150L-30 40Z';
const below = c =>
  c
    ? cut('M-107 338C-50 352 50 352 107 338L136 660L-136 660Z', cloth(c).fill, {
        h: 4,
        inside: fill('M-107 338L-70 350L-92 660L-136 660ZM107 338L64 352L84 660L136 660Z', cloth(c).shade, 0.45),
      }) + line('M-106 352C-50 366 50 366 106 352', cloth(c).line, 3, 0.5)
    : '';
/// Over the points of a shirt's collar.
const bow = (c, shirt = '#ffffff') =>
  side(s =>
    cut(half('M-34 -26C-38 0 -26 18 -6 22L-24 50C-42 32 -52 14 -54 -8C-50 -18 -42 -24 -34 -26Z', s), lin([shirt, '#cfc6ea']), { h: 3 }),
  ) +
  side(s => cut(half('M-2 26C-8 48 -16 66 -28 88L-13 96C-6 72 -2 50 0 32Z', s), lin([c, mix(c, '#1b1148', 0.22)]), { h: 2 })) +
  side(s =>
    cut(half('M0 22C-14 4 -32 0 -42 5C-48 18 -46 36 -39 47C-25 47 -9 38 0 27Z', s), lin([mix(c, '#ffffff', 0.2), c]), {
      h: 3,
      inside: fill(half('M-2 25C-16 22 -28 23 -38 29C-25 34 -12 31 -2 25Z', s), mix(c, '#1b1148', 0.4), 0.5),
    }),
  ) +
  cut(oval(0, 24, 8.5, 9.5), mix(c, '#1b1148', 0.2), { h: 2 });
const badge = c => fill('M62 96L82 94L80 126L71 118L64 127Z', c) + cut(star(72, 96, 15, 0.46), lin(['#ffe38a', '#f0a93a']), { h: 2 });
/// All take `below`, the colour of skirt or trousers from the hips down.
const wear = {
  /// Jacket or coat over a shirt: c, lapel, shirt, tie or bow (colour), trim, buttons (colour), collar 'lapel' or 'stand'; edge: a line on the
  /// lapels; badge: the star of the house.
  jacket(w, o) {
    const m = cloth(o.c),
      l = o.lapel || mix(o.c, '#1b1148', 0.45),
      b = o.buttons || '#ffd98a';
    return (
      cut(trunk, lin([o.shirt || '#f7f5ff', mix(o.shirt || '#f7f5ff', '#6a5ab8', 0.3)]), { h: 6 }) +
      line('M0 10L0 140', '#8a80c4', 2.4, 0.5) +
      (o.tie
        ? cut('M-11 0L11 0L8 18L17 120L0 148L-17 120L-8 18Z', lin([o.tie, mix(o.tie, '#1b1148', 0.35)]), { h: 3 }) +
          cut('M-15 -8L15 -8L10 20L-10 20Z', o.tie, { h: 2 })
        : '') +
      side(s =>
        cut(half(front1, s), m.fill, {
          h: 5,
          inside: fill(
            half(
              'M-110 356L-84 270C-70 210 -96 160 -102 122L-128 92L-136 20L-90 60C-84 140 -60 200 -64 260L-80 400L-84 660L-126 660L-110 356Z',
              s,
            ),
            m.shade,
            s < 0 ? 0.4 : 0.65,
          ),
        }),
      ) +
      line('M2 152L2 660', m.line, 3) +
      side(s => line(half('M-106 118C-92 112 -82 104 -76 92M-78 232C-60 238 -46 236 -34 230M-66 300L-34 294', s), m.line, 2.6, 0.55)) +
      (o.trim ? side(s => line(half('M-30 42L2 150L2 660', s), o.trim, 5)) : '') +
      (o.collar === 'stand'
        ? side(s =>
            cut(half('M-38 -34C-46 -14 -44 8 -34 26L2 62L4 22C-16 10 -28 -10 -28 -34Z', s), lin([mix(l, '#ffffff', 0.15), l]), { h: 3 }),
          )
        : side(
            s =>
              cut(
                half('M-34 -22C-48 -12 -58 0 -64 14L-84 66L-60 72L-64 92L2 158L0 128L-30 34Z', s),
                lin([mix(l, '#ffffff', 0.14), l], s < 0 ? 60 : 120),
                { h: 4 },
              ) +
              line(half('M-60 72L-40 62', s), m.line, 2.4) +
              (o.edge ? line(half('M-65 18L-82 64L-57 70L-61 90L0 154', s), o.edge, 4) : ''),
          )) +
      (o.bow ? bow(o.bow, o.shirt) : '') +
      (o.badge ? badge(o.badge) : '') +
      below(o.below) +
      [190, 238, 286]
        .map(
          y =>
            fill(oval(14, y + 2, 7.5), '#14102e', 0.35) + fill(oval(14, y, 7.5), lin([mix(b, '#ffffff', 0.5), b, mix(b, '#7a3a20', 0.4)])),
        )
        .join('')
    );
  },
  /// Sweater, shirt or tee: c, neck (colour of the rib), stripe.
  knit(w, o) {
    const m = cloth(o.c),
      n = o.neck || mix(o.c, '#ffffff', 0.25);
    return (
      cut(trunk, m.fill, {
        h: 6,
        inside:
          (o.stripe
            ? each(9, i =>
                fill(
                  `M-150 ${34 + i * 36}C-60 ${46 + i * 36} 60 ${46 + i * 36} 150 ${34 + i * 36}L150 ${50 + i * 36}C60 ${62 + i * 36} -60 ${62 + i * 36} -150 ${50 + i * 36}Z`,
                  o.stripe,
                ),
              )
            : '') +
          (o.inside || '') +
          side(s =>
            fill(
              half(
                'M-110 356L-84 270C-70 210 -96 160 -102 122L-128 92L-136 20L-92 60C-86 140 -62 200 -66 260L-80 400L-84 660L-126 660L-110 356Z',
                s,
              ),
              m.shade,
              s < 0 ? 0.35 : 0.6,
            ),
          ),
      }) +
      line(
        'M-100 124C-86 118 -74 108 -66 94M100 124C86 118 74 108 66 94M-78 234C-56 244 -40 240 -24 232M78 250C60 256 44 254 30 246',
        m.line,
        2.6,
        0.5,
      ) +
      (o.low
        ? fill('M-34 -16C-30 22 -14 40 0 40C14 40 30 22 34 -16Z', w.skin) +
          fill('M-34 -16C-28 8 -6 20 22 14L34 -16Z', w.skinShade, 0.6) +
          line('M-37 -14C-32 26 -16 44 0 44C16 44 32 26 37 -14', n, 9) +
          below(o.below)
        : below(o.below) +
          cut('M-40 -18C-36 16 -16 26 0 26C16 26 36 16 40 -18C30 2 14 8 0 8C-14 8 -30 2 -40 -18Z', lin([n, mix(n, '#1b1148', 0.25)]), {
            h: 3,
          }))
    );
  },
  /// Kimono, happi or robe: c, collar, under (colour between), pattern, sash, open.
  kimono(w, o) {
    const m = cloth(o.c),
      k = o.collar || '#fff6e8',
      u = o.under || '#ffffff';
    return (
      cut(trunk, m.fill, {
        h: 6,
        inside:
          (o.pattern || '') +
          side(s =>
            fill(
              half(
                'M-110 356L-84 270C-70 210 -96 160 -102 122L-128 92L-136 20L-92 60C-86 140 -62 200 -66 260L-80 400L-84 660L-126 660L-110 356Z',
                s,
              ),
              m.shade,
              s < 0 ? 0.35 : 0.6,
            ),
          ),
      }) +
      fill('M-36 -16L36 -16L14 62L-6 92Z', w.skin) +
      fill('M-36 -16L36 -16L30 6C10 20 -14 16 -30 2Z', w.skinShade, 0.6) +
      cut('M-44 -18C-36 30 -6 90 50 150L30 168C-20 120 -54 50 -58 -8Z', u, { h: 2 }) +
      cut('M-56 -10C-46 44 -14 104 44 166L20 182C-36 124 -66 50 -68 -2Z', lin([k, mix(k, '#1b1148', 0.25)]), { h: 3 }) +
      cut(
        'M62 -6C60 50 26 132 -44 214L-84 226L-80 236L84 236L82 210C86 186 98 160 102 122L128 92C138 58 134 30 114 18C96 6 80 2 62 -6Z',
        o.c,
        {
          h: 3,
          rim: 0,
          inside: (o.pattern || '') + fill('M128 92L102 122C98 170 82 196 80 236L58 236C62 190 88 120 92 60L136 20Z', m.shade, 0.6),
        },
      ) +
      cut('M44 -18C36 34 -2 110 -70 190L-50 202C16 124 52 50 58 -8Z', u, { h: 2 }) +
      cut('M56 -10C50 46 10 124 -58 204L-34 222C36 138 68 54 68 -2Z', lin([k, mix(k, '#1b1148', 0.2)]), { h: 4 }) +
      (o.sash
        ? cut(
            'M-82 196C-40 208 40 208 82 196L88 290C40 302 -40 302 -88 290Z',
            lin([mix(o.sash, '#ffffff', 0.2), o.sash, mix(o.sash, '#1b1148', 0.3)]),
            { h: 5 },
          ) +
          (o.cord ? line('M-85 244C-40 256 40 256 85 244', o.cord, 9) + fill(oval(0, 252, 11, 10), mix(o.cord, '#ffffff', 0.4)) : '') +
          line('M-84 216C-40 228 40 228 84 216M-86 270C-40 282 40 282 86 270', mix(o.sash, '#1b1148', 0.4), 2.4, 0.5)
        : '')
    );
  },
  /// Dress or top that leaves the shoulders free: c, trim, strap.
  dress(w, o) {
    const m = cloth(o.c),
      d =
        'M-96 96C-80 62 -52 58 -34 66C-18 72 -8 82 0 92C8 82 18 72 34 66C52 58 80 62 96 96L102 122C98 170 82 196 80 230C84 272 102 306 110 356L140 660L-140 660L-110 356C-102 306 -84 272 -80 230C-82 196 -98 170 -102 122Z';
    return (
      cut('M-30 -20C-50 2 -92 6 -112 20C-130 32 -134 60 -124 92L-98 130L98 130L124 92C134 60 130 32 112 20C92 6 50 2 30 -20Z', w.skin, {
        h: 5,
        rim: 0,
      }) +
      fill('M-30 -20L30 -20C34 0 44 6 50 8C20 22 -10 26 -44 6C-36 0 -32 -8 -30 -20Z', w.skinShade, 0.6) +
      line('M-78 22C-52 18 -28 24 -10 36M78 22C52 18 28 24 10 36', w.skinLine, 2.4, 0.45) +
      (o.strap ? side(s => line(half('M-58 66C-64 40 -62 20 -54 2', s), o.strap, 11)) : '') +
      cut(d, m.fill, {
        h: 4,
        inside:
          (o.pattern || '') +
          side(s =>
            fill(
              half('M-110 356L-84 270C-70 210 -96 160 -102 122L-100 80C-84 110 -58 190 -62 250L-84 400L-96 660L-140 660L-110 356Z', s),
              m.shade,
              s < 0 ? 0.35 : 0.6,
            ),
          ),
      }) +
      line('M-96 96C-80 62 -52 58 -34 66C-18 72 -8 82 0 92C8 82 18 72 34 66C52 58 80 62 96 96', o.trim || m.light, 6) +
      line('M0 94L0 230M-50 70C-58 130 -46 180 -44 230M50 70C58 130 46 180 44 230', m.line, 2.4, 0.45)
    );
  },
  /// Something without sleeves over a shirt: vest 'knit' or 'suit', apron or overalls: c, shirt, tie, kind.
  vest(w, o) {
    const m = cloth(o.c),
      sh = o.shirt || '#f7f5ff',
      V =
        o.kind === 'apron'
          ? 'M-58 60L58 60L64 150C72 200 82 210 84 232L112 356L134 660L-134 660L-112 356L-84 232C-82 210 -72 200 -64 150Z'
          : 'M-46 -8C-66 4 -78 8 -88 14C-78 60 -84 100 -98 124C-96 170 -82 196 -80 230C-84 272 -102 306 -110 356L-126 660L126 660L110 356C102 306 84 272 80 230C82 196 96 170 98 124C84 100 78 60 88 14C78 8 66 4 46 -8L0 112Z';
    return (
      cut(trunk, lin([mix(sh, '#ffffff', 0.3), [sh, 1, 0.4], mix(sh, '#4a3a9a', 0.3)]), { h: 6 }) +
      line('M-102 122C-90 116 -82 106 -78 92M102 122C90 116 82 106 78 92', mix(sh, '#4a3a9a', 0.5), 2.6, 0.6) +
      (o.tie ? cut('M-10 4L10 4L15 100L0 126L-15 100Z', lin([o.tie, mix(o.tie, '#1b1148', 0.35)]), { h: 3 }) : '') +
      cut(V, m.fill, {
        h: 5,
        inside:
          (o.pattern || '') +
          side(s =>
            fill(
              half('M-112 356L-84 270C-70 210 -96 160 -98 122L-90 60C-80 140 -60 200 -64 260L-80 400L-84 660L-134 660L-112 356Z', s),
              m.shade,
              s < 0 ? 0.35 : 0.6,
            ),
          ),
      }) +
      (o.kind === 'apron'
        ? side(s => line(half('M-54 66C-60 40 -58 16 -46 -8', s), o.c, 13) + fill(oval(s * 50, 76, 8), o.buttons || '#ffd98a')) +
          line('M-34 190L34 190L30 250L-30 250Z', m.line, 3, 0.7)
        : line('M-46 -8L0 112L46 -8', m.light, 6) +
          (o.kind === 'suit'
            ? line('M0 114L0 660', m.line, 3) + [140, 186, 232, 278].map(y => fill(oval(10, y, 6.5), o.buttons || '#ffd98a')).join('')
            : '')) +
      below(o.below) +
      side(s =>
        cut(half('M-38 -26C-52 -12 -56 2 -50 16L-22 32L4 8C-14 2 -28 -10 -32 -26Z', s), lin(['#ffffff', mix(sh, '#4a3a9a', 0.18)]), {
          h: 3,
        }),
      ) +
      (o.tie ? cut('M-13 0L13 0L9 24L-9 24Z', o.tie, { h: 2 }) : '')
    );
  },
};

/// The figure with its face at (0, 0). o: head {...}, roll, lean (degrees), turn -1..1, neck [x, y] moves the body under the head,
/// wear [kind, {...}] or a function, left and right (the viewer's) arms, under / between / over: drawings behind the body, before the
/// arms, before everything; scarf and cape: worn under and over the arms; spin: all of it; hem: where the clothes of the body end (356 at the hips, for legs). Arms with `behind` lie behind the body, with `first` behind the head, with `last` before the cape; handLast: only the hand and what it holds.
function figure(who, o) {
  const h = head(who, o.head),
    roll = o.roll || 0,
    lean = o.lean || 0,
    turn = o.turn ?? ((o.head || {}).yaw || 0) * 1.2, // The body follows a look.
    [nx, ny] = o.neck || [0, 0],
    // A man's waist is hardly narrower than his hips.
    wide = y => who.build * (who.broad ? 1.13 + 0.17 * Math.exp(-(((y - 230) / 90) ** 2)) - 0.1 * Math.min(1, Math.max(0, (y - 250) / 100)) : 1),
    N = [nx, 152 + ny],
    a = rad(lean),
    stance = o.stance ?? (o.hem ? 0 : (roll < 0 ? -1 : 1) * Math.min(8, 5 + Math.abs(roll) * 0.4));
  const T = ([x, q]) => {
    const y = Math.min(q, o.hem || 660),
      // The shoulders go against the head, the hips against the shoulders, and the weight is on the leg whose hip is up.
      down = Math.min(1, Math.max(0, y - 10) / 330),
      tilt = -Math.tan(rad(stance)) * (1 - 1.9 * down) * Math.min(1, Math.max(0, y + 30) / 50),
      sway = -stance * 4.4 * down * down * (3 - 2 * down),
      u = x * wide(y) * Math.cos(turn * 0.85) + Math.sin(turn * 0.85) * 62 * Math.max(0, 1 - (x / 116) ** 2),
      v = (o.bend || 0) * 100 * (Math.max(0, y) / 340) ** 2 + sway,
      z = y + u * tilt;
    return [N[0] + (u + v) * Math.cos(a) - z * Math.sin(a), N[1] + (u + v) * Math.sin(a) + z * Math.cos(a)];
  };
  // A head larger than life; its upper third stays where it is.
  const large = 1.1,
    R = ([x, q]) => {
      const y = q * large + 4;
      return [x * Math.cos(rad(roll)) - y * Math.sin(rad(roll)), x * Math.sin(rad(roll)) + y * Math.cos(rad(roll))];
    },
    yaw = (o.head || {}).yaw || 0;
  const nw = who.broad ? 34 : 25,
    n = [R([-nw + yaw * 5, 62]), R([nw + yaw * 5, 62]), T([who.broad ? 40 : 34, 6]), T([-(who.broad ? 40 : 34), 6])],
    mid = (p, q, k) => [p[0] + (q[0] - p[0]) * 0.6 + k, p[1] + (q[1] - p[1]) * 0.6];
  const neckPath = S([n[0], mid(n[0], n[3], 2), n[3], T([0, 26]), n[2], mid(n[1], n[2], -2), n[1]], true, 0.13),
    jaw = P([
      R([-90, 40]),
      R([90, 40]),
      [R([34 + yaw * 26, 106])[0], R([34 + yaw * 26, 118])[1]],
      [R([-24 + yaw * 26, 106])[0], R([-24 + yaw * 26, 118])[1]],
    ]);
  const neck = fill(neckPath, lin([mix(who.skin, who.skinShade, 0.5), who.skin])) + clip(neckPath, fill(jaw, who.skinShade, 0.85));
  const body = within(T, () => (typeof o.wear === 'function' ? o.wear(who) : o.wear ? wear[o.wear[0]](who, o.wear[1]) : '')),
    on = g => (g ? within(T, () => g(who)) : '');
  const arms = { left: o.left && arm(who, -1, T([-110, 46]), o.left), right: o.right && arm(who, 1, T([110, 46]), o.right) },
    pick = t =>
      ['left', 'right']
        .filter(k => o[k] && t(o[k]))
        .map(k => arms[k][0])
        .join(''),
    hands = ['left', 'right'].map(k => (arms[k] ? arms[k][1] : '')).join('');
  const tilt = s => `<g transform="rotate(${f(roll)}) translate(0 4) scale(${large})">${s}</g>`;
  const svg =
    (o.under || '') +
    tilt(h.behind) +
    pick(v => v.behind) +
    (o.neckFirst ? '' : neck) +
    body +
    (o.neckFirst ? neck : '') +
    on(o.scarf) +
    (o.between || '') +
    pick(v => v.first) +
    tilt(h.face + h.front) +
    pick(v => !v.behind && !v.first && !v.last) +
    on(o.cape) +
    pick(v => v.last) +
    hands +
    (o.over || '');
  return put(svg, ...(o.at || [905, 430]), o.k || 1.35, o.spin);
}
module.exports = { figure, rests, tamoto, leg, shoes, arm, hand, glove, bare, wear, cloth, sleeve, elbow, half, side };
