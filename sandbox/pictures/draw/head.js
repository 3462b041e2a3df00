// A head of the cast in any view and mood. The face is about (0, 0) and 190 units high, the chin at y = 95.
//   view  yaw -1..1 (to the viewer's left or right), pitch -1..1 (down or up)
//   eyes  open wide half happy calm wink      gaze [x, y], -1..1
//   mouth smile laugh open talk sing o soft smirk grin line      brows soft up firm worry
const { f, mix, each, S, bend, warp, star, oval, lin, fill, line, clip, cut, put, limb } = require('./lib.js');

// Both outlines have the same points; a head that turns lies between them.
const front = [
  [-69, -26],
  [-72, 14],
  [-64, 44],
  [-44, 66],
  [-30, 82],
  [-15, 95],
  [0, 95],
  [15, 95],
  [30, 82],
  [44, 66],
  [54, 55],
  [64, 42],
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
  [-44, 67],
  [-22, 85],
  [4, 98],
  [24, 97],
  [37, 97],
  [47, 85],
  [54, 66],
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
const outline = (yaw, pitch) => {
  const t = Math.abs(yaw),
    s = yaw < 0 ? -1 : 1,
    p = front.map((a, i) => {
      const y = a[1] + (side[i][1] - a[1]) * t;
      return f(s * (a[0] + (side[i][0] - a[0]) * t)) + ' ' + f(y > 30 ? y - (y - 30) * 0.07 * pitch : y);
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

const lid = 'M-21.5 -1C-19 -19 -7 -27 4.5 -26.5C16 -25.5 22 -14 21.5 -3C20 13 11 21.5 .5 21.5C-10 21.5 -18.5 12 -21.5 -1Z';
const lash =
  'M-32 -9.5C-28 -8.6 -25.500 -10 -23.500 -12.500C-18 -26 -7 -33 5 -32.500C16.500 -32 23.500 -23 25.500 -9C19.500 -19.500 13 -24.500 4 -24.800C-7.500 -24.800 -15 -15 -18.800 -.5C-23 -1.5 -28.500 -4.500 -32 -9.500Z';
/// Drawn as the eye on the viewer's left; `m` mirrors it. The light stays on its side.
function eye(who, x, y, kx, m, kind, gaze) {
  const ink = '#2a1433',
    k = who.broad ? 0.88 : 1,
    open = { wide: 1.16, half: 0.62 }[kind] || 1,
    up = d => warp(d, ([a, b]) => [who.broad && a < -22 ? -22 + (a + 22) * 0.4 : a, b < -3 ? -3 + (b + 3) * open : b]);
  let s;
  if (kind === 'happy' || kind === 'wink')
    s = line('M-24 6C-17 -11 -6 -15 3 -15C13 -15 20 -8 23 4', ink, 5.8) + line('M-24 6L-31 2M-20 -2L-27 -7', ink, 3.6);
  else if (kind === 'calm') s = line('M-24 0C-16 13 12 15 22 2', ink, 5.6) + line('M-24 0L-32 1M-19 6L-27 11M-11 11L-15 18', ink, 3.2);
  else {
    const c = who.theme,
      deep = mix(c, '#1a0830', 0.78),
      iris = lin([
        mix(c, '#1a0830', 0.62),
        [mix(c, '#2a0c38', 0.28), 1, 0.45],
        [mix(c, '#ffffff', 0.12), 1, 0.78],
        mix(c, '#fff6d8', 0.62),
      ]),
      h = m ? -1 : 1,
      g = `translate(${f((m ? -1 : 1) * gaze[0] * 6)} ${f(-1 + gaze[1] * 5)})`;
    const e = up(lid);
    s =
      fill(e, lin(['#c3b4e2', ['#f6f2ff', 1, 0.42], '#ffffff'])) +
      clip(
        e,
        `<g transform="${g}">${fill(oval(0, 0.5, 17.2, 23), deep)}${fill(oval(0, 1.5, 15.2, 20.8), iris)}${fill(oval(0, -2.5, 6.4, 9.8), mix(c, '#14061f', 0.88))}${fill('M-12 5C-7 13 7 13 12 5C11 17 5.500 21.500 0 21.500C-5.500 21.500 -11 17 -12 5Z', mix(c, '#fff8e0', 0.66), 0.85)}${fill('M-7 11C-3 15 3 15 7 11C5.500 17 3 19 0 19C-3 19 -5.500 17 -7 11Z', '#ffffff', 0.55)}${fill(oval(6 * h, -10, 6.4, 7.6), '#ffffff')}${fill(oval(-6.4 * h, 7, 3.1, 3.3), '#ffffff', 0.95)}</g>${fill(up('M-28 -36L28 -36L25 -9C14 -20 -10 -21 -23 2Z'), '#4a2f80', 0.32)}`,
      ) +
      fill(up(lash), ink) +
      (who.broad ? '' : fill('M-30 -3C-26 -1 -22.500 -1 -19.800 -2.500L-18.600 3C-22.500 3.500 -27 1.500 -30 -3Z', ink)) +
      line(up('M-17 -36.500C-8 -42.500 7 -42 17 -35.500'), who.skinLine, 2, 0.65) +
      line('M-13 18.500C-7 23 3 23.500 9 21.500', ink, 2, 0.5);
  }
  return `<g transform="translate(${f(x)} ${f(y)}) rotate(${f((m ? -1 : 1) * who.tilt * 0.7)}) scale(${f((m ? -1 : 1) * kx * 102) / 100} ${f(k * 100) / 100})">${s}</g>`;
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

// ---- hair: behind the head, the cap with its fringe, locks [root, root, tip] on it
const jagged = [
  [
    [-94, -62],
    [-60, -76],
    [-81, 52],
  ],
  [
    [70, -70],
    [98, -58],
    [85, 46],
  ],
  [
    [-90, -76],
    [-52, -92],
    [-63, -4],
  ],
  [
    [52, -96],
    [94, -74],
    [70, -4],
  ],
  [
    [-72, -92],
    [-24, -102],
    [-38, -16],
  ],
  [
    [14, -104],
    [62, -96],
    [42, -17],
  ],
  [
    [-40, -104],
    [24, -106],
    [0, -25],
  ],
];
const swept = [
  [
    [52, -104],
    [98, -70],
    [88, 62],
  ],
  [
    [-98, -70],
    [-60, -100],
    [-88, 70],
  ],
  [
    [50, -114],
    [-30, -130],
    [-71, 6],
  ],
  [
    [50, -116],
    [-4, -128],
    [-36, -8],
  ],
  [
    [50, -116],
    [18, -126],
    [4, -22],
  ],
  [
    [48, -116],
    [74, -108],
    [63, 0],
  ],
];
const smooth =
  'M-84 40C-98 12 -104 -22 -99 -58C-92 -120 -54 -157 2 -157C58 -157 94 -120 100 -58C104 -22 98 12 86 40C84 14 80 -18 70 -44C44 -68 -36 -70 -66 -44C-76 -14 -79 14 -84 40Z';
const part =
  'M84 60C100 20 106 -20 100 -60C92 -122 58 -158 2 -160C-56 -158 -94 -120 -100 -58C-104 -16 -98 30 -90 62C-84 50 -78 20 -72 -18C-60 -40 -40 -50 -10 -56C20 -64 40 -80 50 -98C64 -70 74 -20 84 60Z';
/// Spikes that lie flat, for whoever wears something on them.
const tame =
  'M-82 44C-94 14 -101 -20 -97 -54L-114 -64L-92 -80C-86 -106 -70 -130 -48 -143L-50 -168L-20 -154C-4 -158 10 -158 24 -155L48 -178L56 -148C78 -138 94 -118 99 -92L122 -94L104 -66C108 -34 100 8 86 42C84 14 80 -18 70 -44C44 -68 -36 -70 -66 -44C-76 -14 -79 14 -82 44Z';
const hair = {
  short: {
    back: 'M-90 -40C-104 10 -96 46 -116 84C-100 90 -86 86 -76 78C-74 92 -66 102 -52 108C-50 98 -44 94 -38 92L38 92C44 94 50 98 52 108C66 102 74 92 76 78C86 86 100 90 116 84C96 46 104 10 90 -40Z',
    cap: smooth,
    locks: jagged,
  },
  spiky: {
    back: 'M-92 20C-102 0 -106 -14 -112 -18Q-128 -34 -136 -62Q-112 -68 -96 -84C-96 -110 -94 -120 -90 -128Q-58 -158 -44 -152Q-44 -176 -34 -198Q-12 -178 4 -152Q40 -158 64 -152Q84 -170 104 -176Q98 -150 94 -128C98 -110 98 -100 100 -92Q124 -84 140 -68Q120 -52 106 -40C108 -20 102 4 98 12C100 40 96 60 106 84C92 84 84 80 78 74C76 88 68 98 56 104C54 94 48 90 44 88L-44 88C-48 90 -54 94 -56 104C-68 98 -76 88 -78 74C-84 80 -92 84 -106 84C-96 60 -98 40 -92 20Z',
    cap: 'M-82 44C-94 14 -101 -14 -98 -40Q-114 -34 -130 -36Q-114 -54 -104 -76Q-124 -78 -144 -92Q-114 -98 -94 -112Q-112 -126 -122 -150Q-90 -138 -66 -142Q-78 -162 -76 -190Q-50 -166 -26 -160Q-22 -186 -6 -210Q8 -178 28 -160Q44 -182 70 -198Q64 -166 70 -142Q92 -150 120 -160Q102 -128 98 -108Q120 -112 144 -104Q116 -84 106 -66Q122 -54 132 -36Q114 -40 102 -38C102 -6 96 20 86 42C84 14 80 -18 70 -44C44 -68 -36 -70 -66 -44C-76 -14 -79 14 -82 44Z',
    locks: jagged,
  },
  long: {
    back: 'M-90 -40C-112 30 -106 120 -118 200C-124 250 -126 280 -112 318C-98 300 -86 306 -70 330C-52 306 -30 312 0 306C30 312 52 306 70 330C86 306 98 300 112 318C126 280 124 250 118 200C106 120 112 30 90 -40Z',
    cap: part,
    locks: swept,
  },
  bob: {
    back: 'M-94 -40C-122 20 -122 66 -108 104C-96 100 -88 102 -78 112C-66 102 -50 100 -34 108L34 108C50 100 66 102 78 112C88 102 96 100 108 104C122 66 122 20 94 -40Z',
    cap: 'M72 96C96 92 112 50 107 -16C104 -116 62 -160 2 -162C-60 -160 -106 -116 -108 -14C-112 50 -98 92 -74 96C-84 66 -84 24 -74 -16C-62 -38 -40 -48 -10 -55C20 -64 40 -80 50 -98C66 -70 82 30 72 96Z',
    locks: [
      [
        [56, -104],
        [104, -60],
        [74, 94],
      ],
      [
        [-106, -60],
        [-62, -100],
        [-75, 95],
      ],
      ...swept.slice(2, 5),
      [
        [48, -116],
        [80, -108],
        [74, 20],
      ],
    ],
  },
};
/// Light on the hair: a broken band with the strands' points.
const gloss =
  'M-84 -74C-76 -100 -58 -118 -36 -126L-38 -116L-28 -121L-34 -102L-46 -112L-50 -94L-60 -102L-64 -84L-72 -90L-78 -72Z' +
  'M-22 -130C-4 -134 16 -133 32 -128L30 -118L22 -124L18 -104L8 -122L0 -108L-6 -124L-16 -112Z' +
  'M46 -122C64 -114 76 -100 83 -80L76 -84L72 -74L66 -94L58 -88L56 -106L48 -102Z';
function lock([a, b, t], fl, ln, shade) {
  // from two roots to one tip, hanging in a slight bow
  const k = (p, u, v) => [p[0] + (t[0] - p[0]) * u, p[1] + (t[1] - p[1]) * v],
    [a1, a2, b1, b2] = [k(a, 0.1, 0.45), k(a, 0.55, 0.85), k(b, 0.1, 0.45), k(b, 0.6, 0.85)],
    m = [(a[0] * 0.42 + b[0] * 0.58 + t[0] * 0.1) / 1.1, (a[1] + b[1]) / 2],
    j = p => p.map(f).join(' ');
  return (
    fill(`M${j(a)}C${j(a1)} ${j(a2)} ${j(t)}C${j(b2)} ${j(b1)} ${j(b)}Z`, fl) +
    (shade ? fill(`M${j(m)}C${j(k(m, 0.2, 0.5))} ${j(k(m, 0.6, 0.8))} ${j(t)}C${j(b2)} ${j(b1)} ${j(b)}Z`, shade) : '') +
    line(
      `M${j(k(a, 0.12, 0.5))}C${j(k(a, 0.24, 0.66))} ${j(a2)} ${j(t)}${shade ? `C${j(b2)} ${j(k(b, 0.24, 0.66))} ${j(k(b, 0.12, 0.5))}` : ''}`,
      ln,
      1.9,
      0.7,
    )
  );
}

function head(who, o = {}) {
  const {
    yaw = 0,
    pitch = 0,
    eyes = 'open',
    gaze = [0, 0],
    brows = 'soft',
    cut: style = who.cut,
    wears = who.wears,
    hat = '',
    over = hat,
    back,
    blush = 0.32,
    light,
  } = o;
  const t = Math.abs(yaw),
    s = yaw < 0 ? -1 : 1,
    h = hair[style],
    to = turned(yaw, pitch),
    face = outline(yaw, pitch),
    cap = warp(style === 'spiky' && hat ? tame : h.cap, to),
    up = -pitch;
  const skin = lin([mix(who.skin, who.skinShade, 0.35), [who.skin, 1, 0.5], who.skinLight], 80),
    far = s * (33 + 9 * t),
    near = -s * (33 - 21 * t);
  const place = right => {
    const isFar = (right ? 1 : -1) === s;
    return [isFar ? far : near, 12 + up * 9, isFar ? 1 - 0.24 * t : 1 + 0.02 * t];
  };
  const one = right => {
    const [x, y, k] = place(right);
    return eye(who, x, y, k, right, eyes === 'wink' && (o.winks || 'right') !== (right ? 'right' : 'left') ? 'open' : eyes, gaze);
  };
  const brow = right => {
    const [x, , k] = place(right),
      m = right ? -1 : 1,
      [dy, a] = { soft: [0, 0], up: [-8, -3], firm: [5, 11], worry: [-3, -12] }[o[right ? 'browR' : 'browL'] || brows];
    return `<g transform="translate(${f(x)} ${f(-38 + dy + up * 7)}) rotate(${m * a}) scale(${f(m * k * 100) / 100} ${who.broad ? 1.25 : 1})">${fill('M-22 7C-13 -6 4 -9 20 -2C6 -4 -8 -2 -22 7Z', who.hairLine)}${line('M-22 7C-13 -6 4 -9 20 -2C6 -4 -8 -2 -22 7Z', who.hairLine, 2)}</g>`;
  };
  const ear = (x, m) =>
    `<g transform="translate(${f(x)} ${f(14 + up * -4)}) scale(${m} 1)">${fill(oval(0, 0, 12, 19), mix(who.skin, who.skinShade, 0.5))}${line('M6 -7C1 -11 -5 -6 -5 2C-5 9 0 12 3 9', who.skinLine, 2.2, 0.7)}</g>`;
  const shine = mix(who.hairLight, '#ffffff', 0.3),
    hairFill = lin([mix(who.hair, who.hairDark, 0.42), [who.hair, 1, 0.4], mix(who.hair, who.hairLight, 0.7)]),
    lockFill = lin([[who.hair, 0], [who.hair, 1, 0.42], mix(who.hair, who.hairLight, 0.7)]),
    lockShade = lin([
      [who.hairDark, 0],
      [who.hairDark, 0.55, 0.5],
      [who.hairDark, 0.3],
    ]);
  const cheek = (x, k) =>
    fill(oval(x, 42 + up * 10, 14 * k, 8), '#ff6f7f', blush) +
    line(
      `M${f(x - 7 * k)} ${f(45 + up * 10)}l${f(3 * k)} -6M${f(x)} ${f(45 + up * 10)}l${f(3 * k)} -6M${f(x + 7 * k)} ${f(45 + up * 10)}l${f(3 * k)} -6`,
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
      ...to([54, -84]),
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
        line(warp('M-100 -6C-108 -104 -64 -168 0 -168C64 -168 108 -104 100 -6', to), mix(pads, '#ffffff', 0.3), 15) +
        line(warp('M-100 -6C-108 -104 -64 -170 0 -170C64 -170 108 -104 100 -6', to), pale, 8) +
        cup(a + s * 10 * t, 1 + 0.35 * t, s) +
        (t < 0.75 ? cup(b - s * 2 * t, 1 - t, -s) : '')
      );
    })(),
  };
  const behind =
    back === ''
      ? ''
      : cut(
          warp(back || (hat && style === 'spiky' ? hair.short.back : h.back), ([x, y]) => [x - yaw * 10, y]),
          lin([mix(who.hairDark, who.hair, 0.3), mix(who.hairDark, who.hair, 0.6)]),
          { h: 5 },
        ) +
        (style === 'long' && !back
          ? line(
              'M-84 60C-88 140 -98 210 -96 280M-56 90C-58 170 -66 230 -62 300M84 60C88 140 98 210 96 280M56 90C58 170 66 230 62 300',
              who.hairLine,
              2.4,
              0.6,
            )
          : '');
  const faceSvg =
    (style === 'bob' || style === 'long' ? '' : ear(-s * (74 - 3 * t), s) + (t < 0.3 ? ear(s * 74, -s) : '')) +
    fill(face, skin) +
    clip(
      face,
      put(fill(cap, who.skinShade, 0.5), 3 * s, 9) +
        h.locks
          .map(l => put(lock(l.map(to), who.skinShade, 'none'), 3 * s, 9))
          .join('')
          .replace(/<path[^>]*stroke="none"[^>]*>/g, '')
          .replace(/<path /g, '<path opacity=".5" ') +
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
    clip(face, cheek(-s * (49 - 18 * t), 1) + cheek(s * (49 + 6 * t), 1 - 0.4 * t)) +
    (wears === 'glasses' ? temple() : '') +
    one(0) +
    one(1) +
    put(
      fill('M4 41C7 42.500 11 42 12.500 39C11 38 9 37.500 7.500 38.500Z', who.skinLine, 0.5) +
        line('M9 33C11.500 36 13 38 12 39.800', mix(who.skinLine, '#7d2038', 0.3), 2.2) +
        fill(oval(7.5, 32, 1.9, 2.6), '#ffffff', 0.75),
      s * (-6 + 26 * t),
      up * 12,
      1,
      0,
      s < 0,
    ) +
    `<g transform="translate(${f(s * 25 * t)} ${f(63 + up * 11)}) scale(${f((o.mouthFlip ? -1 : 1) * (100 - 13 * t)) / 100} 1)">${mouth(o.mouth || 'smile')}</g>` +
    brow(0) +
    brow(1);
  const frontSvg =
    (style === 'bob' ? '' : extras[wears === 'earring' ? 'earring' : '']) +
    cut(cap, hairFill, { h: 3 }) +
    h.locks.map(l => lock(l.map(to), lockFill, who.hairLine, lockShade)).join('') +
    line(
      warp(
        style === 'spiky' || style === 'short'
          ? 'M0 -155C-18 -138 -30 -120 -36 -104M0 -155C20 -140 34 -122 38 -104M-46 -143C-62 -124 -72 -102 -76 -84M54 -146C72 -128 82 -108 85 -88' +
              (style === 'spiky' && !hat
                ? 'M-10 -196C-10 -180 -4 -166 4 -154M-70 -178C-62 -162 -50 -150 -38 -144M64 -186C56 -172 54 -160 56 -148M112 -154C96 -142 88 -130 84 -118M-114 -142C-98 -132 -86 -122 -78 -110'
                : '')
          : 'M50 -116C40 -134 24 -148 4 -156M50 -116C10 -140 -40 -136 -72 -104M50 -116C20 -128 -20 -124 -50 -94M50 -116C66 -112 82 -96 88 -72',
        to,
      ),
      who.hairLine,
      2,
      0.45,
    ) +
    fill(warp(gloss, to), shine, 0.72) +
    fill(warp('M-70 -112C-62 -124 -52 -133 -42 -138L-45 -131C-53 -126 -61 -118 -67 -108Z', to), '#ffffff', 0.5) +
    put(brow(0) + brow(1), 0, 0).replace('<g', '<g opacity=".35"') +
    (wears === 'glasses' ? glasses() : '') +
    (style === 'bob' && wears === 'earring' ? extras.earring : '') +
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
/// Hair that lies spread on the ground.
const fan = (who, n, r0, r1) => {
  let d = '';
  for (let i = 0; i < n; i++) {
    const a = (i / n) * 2 * Math.PI,
      b = ((i + 1) / n) * 2 * Math.PI,
      m = a + (b - a) * 0.72,
      R = r1 * (0.86 + (0.24 * ((i * 7 + 2) % 5)) / 4),
      p = (t, q) => f(Math.sin(t) * q) + ' ' + f(-34 - Math.cos(t) * q);
    d += `${i ? '' : 'M' + p(a, r0)}Q${p(a + 0.02, r0 * 1.32)} ${p(m, R)}Q${p(b - 0.02, r0 * 1.2)} ${p(b, r0)}`;
  }
  return (
    cut(d + 'Z', lin([mix(who.hairDark, who.hair, 0.25), mix(who.hairDark, who.hair, 0.7)]), { h: 5 }) +
    each(n, i => {
      const a = ((i + 0.3) / n) * 2 * Math.PI;
      return line(
        `M${f(Math.sin(a) * r0 * 0.9)} ${f(-34 - Math.cos(a) * r0 * 0.9)}Q${f(Math.sin(a + 0.08) * r0 * 1.15)} ${f(-34 - Math.cos(a + 0.08) * r0 * 1.15)} ${f(Math.sin(a + 0.18) * r1 * 0.84)} ${f(-34 - Math.cos(a + 0.18) * r1 * 0.84)}`,
        who.hairLine,
        2.2,
        0.5,
      );
    })
  );
};
module.exports = { head, tress, mane, fan };
