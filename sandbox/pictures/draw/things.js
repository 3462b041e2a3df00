// Things that more than one picture has.
// prettier-ignore
const { f, mix, rad, each, oval, box, lin, fill, line, cut, put, glow, again, rimmed, def } = require('./lib.js');
const { type } = require('./letters.js');
const cast = require('./cast.js'),
  { figure } = require('./body.js'),
  { sky } = require('./parts.js');
const who = name => cast.person(cast.names.indexOf(name) + 1);

/// A sparrow that looks to the right; `over` is what it wears or carries.
const sparrow = (x, y, k = 1, flip = 0, over = '') =>
  put(
    line('M-8 34L-12 56M10 34L10 56', '#a8604a', 5) +
      cut('M-38 2L-98 -14L-96 8L-36 24Z', '#7a4638', { h: 2 }) +
      cut('M-48 2C-50 -30 -20 -46 6 -56C16 -84 66 -84 70 -48C74 -8 40 38 0 38C-28 38 -46 26 -48 2Z', '#fff4e2', {
        h: 4,
        inside: fill('M-60 -4C-40 -40 -10 -40 8 -44C4 -90 80 -100 74 -58C50 -70 30 -60 22 -42C20 -14 -10 6 -60 8Z', '#a8664a'),
      }) +
      fill('M-50 0C-30 -30 -4 -32 12 -26C10 0 -20 16 -50 12Z', '#7a4638') +
      line('M-40 2Q-16 -4 2 -18', '#d8a080', 4) +
      fill(oval(34, -36, 8, 7), '#5a3430') +
      fill(oval(50, -56, 5), '#2a1433') +
      fill(oval(52, -58, 1.8), '#ffffff') +
      cut('M66 -58L90 -50L66 -42Z', '#5a4a52', { h: 1 }) +
      over,
    x,
    y,
    k,
    0,
    flip,
  );
/// Short strokes all about a circle, like a sun that a child has drawn.
const beams = (x, y, R, c, o = {}) => {
  const n = o.n || 24,
    l = o.l || 56;
  return line(
    each(n, i => {
      const a = rad((i * 360) / n + (o.a || 0)),
        q = l * (i % 2 ? 0.55 : 1);
      return `M${f(x + Math.cos(a) * R)} ${f(y + Math.sin(a) * R)}L${f(x + Math.cos(a) * (R + q))} ${f(y + Math.sin(a) * (R + q))}`;
    }),
    c,
    o.w || 18,
  );
};
/// The usual uniform in somebody's colour, and its sleeves.
const uniform = (w, o = {}) => {
  const pale = mix(w.theme, '#ffffff', 0.5);
  return [
    'jacket',
    {
      c: w.theme,
      shirt: '#ffffff',
      [w.below === 'skirt' ? 'bow' : 'tie']: pale,
      lapel: mix(w.theme, '#14142b', 0.5),
      edge: mix(w.theme, '#ffffff', 0.78),
      badge: pale,
      buttons: '#ffe38a',
      ...o,
    },
  ];
};
const sleeveOf = (w, o = {}) => ({ c: w.theme, cuff: '#ffffff', cuffLong: 14, w: [72, 68, 54], ...o });
/// Somebody's first day: the usual uniform, plain paper, and something round that rises behind the head like a sun.
/// o: ground colours, rays (colour), sun (about (0, 0), 330 wide), back, front: drawings; the rest goes to the figure.
const firstDay = (name, o) => {
  const w = who(name),
    sleeve = sleeveOf(w),
    armed = a => a && { sleeve, ...a };
  return (
    sky(o.ground) +
    (o.back || '') +
    (o.rays ? beams(905, 470, o.reach || 400, o.rays, o.ray) : '') +
    put(o.sun || '', 905, 470) +
    rimmed(o.rim || ['#fffaf0', 0, -4], () =>
      figure(w, { at: [905, 442], k: 1.36, wear: uniform(w), ...o, left: armed(o.left), right: armed(o.right) }),
    ) +
    (o.front || '')
  );
};
/// The edge of a table, seen from the front.
const table = (y, a, b, o = {}) =>
  cut(box(-20, y, 2140, 1240 - y), lin([a, b]), { h: 10, ...o }) + fill(box(-20, y, 2140, 9), mix(a, '#ffffff', 0.5));
/// A speech bubble with its tail towards (tx, ty).
const bubble = (x, y, w, h, tx, ty, c = '#ffffff', inside = '', b = x + Math.sign(tx - x) * (w / 2 - h * 0.4 - 30)) =>
  cut(
    `M${f(x - w / 2 + h * 0.4)} ${f(y - h / 2)}L${f(x + w / 2 - h * 0.4)} ${f(y - h / 2)}Q${f(x + w / 2)} ${f(y - h / 2)} ${f(x + w / 2)} ${f(y)}Q${f(x + w / 2)} ${f(y + h / 2)} ${f(x + w / 2 - h * 0.4)} ${f(y + h / 2)}L${f(b + 24)} ${f(y + h / 2)}L${f(tx)} ${f(ty)}L${f(b - 24)} ${f(y + h / 2)}L${f(x - w / 2 + h * 0.4)} ${f(y + h / 2)}Q${f(x - w / 2)} ${f(y + h / 2)} ${f(x - w / 2)} ${f(y)}Q${f(x - w / 2)} ${f(y - h / 2)} ${f(x - w / 2 + h * 0.4)} ${f(y - h / 2)}Z`,
    c,
    { h: 6 },
  ) + inside;
const steam = (x, y, h, c = '#ffffff', o = 0.7) =>
  line(`M${f(x)} ${f(y)}C${f(x - h * 0.3)} ${f(y - h * 0.3)} ${f(x + h * 0.3)} ${f(y - h * 0.6)} ${f(x)} ${f(y - h)}`, c, h * 0.09, o);
const snowflake = (x, y, R, c = '#ffffff', a = 0) =>
  again(
    'flake' + c,
    () =>
      line(
        each(6, i => {
          const q = (l, t) => `${f(Math.cos(rad(i * 60 + t)) * l)} ${f(Math.sin(rad(i * 60 + t)) * l)}`;
          return `M0 0L${q(100, 0)}M${q(56, 0)}L${q(84, 20)}M${q(56, 0)}L${q(84, -20)}`;
        }),
        c,
        13,
      ),
    x,
    y,
    R / 100,
    a,
  );
/// A fir tree of paper, with snow on it where `snow` names a colour.
const fir = (x, y, h, c, snow) =>
  again(
    'fir' + c + snow,
    () =>
      cut(box(-9, -30, 18, 34), '#5a3a4a', { h: 0 }) +
      [0, 1, 2]
        .map(i => {
          const w = 78 - i * 19,
            b = -24 - i * 88,
            t = b - 150 + i * 12;
          return (
            cut(`M0 ${t}L${w} ${b}Q${w / 2} ${b + 14} 0 ${b + 4}Q${-w / 2} ${b + 14} ${-w} ${b}Z`, lin([mix(c, '#ffffff', 0.12), c]), {
              h: 5,
            }) +
            (snow
              ? fill(
                  `M0 ${t}L${w * 0.45} ${(t * 0.55 + b * 0.45).toFixed(0)}Q${w * 0.26} ${(t * 0.64 + b * 0.36).toFixed(0)} ${w * 0.14} ${(t * 0.5 + b * 0.5).toFixed(0)}Q0 ${(t * 0.64 + b * 0.36).toFixed(0)} ${-w * 0.16} ${(t * 0.52 + b * 0.48).toFixed(0)}Q${-w * 0.3} ${(t * 0.64 + b * 0.36).toFixed(0)} ${-w * 0.45} ${(t * 0.55 + b * 0.45).toFixed(0)}Z`,
                  snow,
                )
              : '')
          );
        })
        .join(''),
    x,
    y,
    h / 340,
  );
/// Letters for a title: a path from `type` with a light edge, a dark one around it, and their shadow.
const logo = (d, colours, o = {}) => {
  const w = o.w || 8,
    id = def('t' + d, i => `<path id="${i}" d="${d}"/>`),
    u = (c, width, more = '') => `<use href="#${id}" fill="none" stroke="${c}" stroke-width="${width}" stroke-linejoin="round"${more}/>`;
  return (
    u(o.dark || '#2a1458', w * 4.2, ` stroke-opacity=".16" transform="translate(0 ${w * 1.2})"`) +
    u(o.dark || '#2a1458', w * 3.2, ` transform="translate(0 ${f(w * 0.35)})"`) +
    (o.edge === '' ? '' : u(o.edge || '#ffffff', w * 1.7)) +
    `<use href="#${id}" fill="${Array.isArray(colours) ? lin(colours) : colours}"/>`
  );
};
/// A ribbon with a few words, about (x, y).
const ribbon = (x, y, w, words, c, ink, o = {}) =>
  put(
    cut(
      `M${f(-w / 2 - 26)} -12L${f(-w / 2 + 14)} -12L${f(-w / 2 + 14)} 24L${f(-w / 2 - 26)} 24L${f(-w / 2 - 12)} 6ZM${f(w / 2 + 26)} -12L${f(w / 2 - 14)} -12L${f(w / 2 - 14)} 24L${f(w / 2 + 26)} 24L${f(w / 2 + 12)} 6Z`,
      mix(c, '#2a1458', 0.35),
      { h: 3 },
    ) +
      cut(box(-w / 2, -20, w, 38), lin([mix(c, '#ffffff', 0.25), c]), { h: 4 }) +
      fill(type(o.font || 'maru', words, 0, 8, o.size || 23, { space: o.space === undefined ? 2 : o.space }), ink),
    x,
    y,
    o.k || 1,
    o.a || 0,
  );
/// Small flames on sticks.
const candle = (x, y, h, c = '#ffffff') =>
  fill(box(x - 4, y - h, 8, h, 2), c) +
  fill(
    `M${x} ${f(y - h - 24)}C${x + 8} ${f(y - h - 12)} ${x + 7} ${f(y - h - 2)} ${x} ${f(y - h - 2)}C${x - 7} ${f(y - h - 2)} ${x - 8} ${f(y - h - 12)} ${x} ${f(y - h - 24)}Z`,
    '#ffb02e',
  ) +
  fill(oval(x, y - h - 8, 2.6, 5), '#fff6c8') +
  glow(x, y - h - 10, 26, '#ffe08a', 0.7);
/// A round cake seen from its side, standing on y, with cream that runs down.
const tier = (w, y, h, c, cream = '#ffffff') =>
  cut(box(-w / 2, y - h, w, h, 9), lin([mix(c, '#ffffff', 0.35), c], 0), { h: 4 }) +
  cut(
    `M${f(-w / 2 - 3)} ${f(y - h + 3)}L${f(w / 2 + 3)} ${f(y - h + 3)}` +
      each(
        6,
        i => `Q${f(w / 2 + 3 - ((i + 0.5) * (w + 6)) / 6)} ${f(y - h * 0.35)} ${f(w / 2 + 3 - ((i + 1) * (w + 6)) / 6)} ${f(y - h + 9)}`,
      ) +
      'Z',
    cream,
    { h: 2 },
  );
const plate = w => cut(oval(0, 3, w / 2 + 22, 12), '#ffffff', { h: 5 });
/// Something small in rows over the whole banner, drawn about (0, 0) and 40 wide.
const tiles = (key, draw, o = 0.4, step = 84) =>
  `<g opacity="${o}">${each(6, j => each(12, i => again(key, draw, i * step + (j % 2) * (step / 2), j * (step * 0.82) + 10, 1, ((i * 3 + j) % 3) * 14 - 14)))}</g>`;
/// A banner for a birthday: the person before a pattern, the cake, the words.
/// o: ground colours, behind (drawing), cake (about (0, 0), standing on y = 0), ink (colours of the letters), dark (their edge), tag, font, onLeft; the rest goes to the figure.
const birthday = (name, o) => {
  const w = who(name),
    x = o.onLeft ? 184 : 716,
    t = o.onLeft ? 600 : 292,
    dark = o.dark || mix(w.theme, '#1b0c38', 0.66),
    armed = a => a && { sleeve: sleeveOf(w, { cuffLong: 12 }), ...a };
  return (
    `<rect width="900" height="360" fill="${lin(o.ground, 20)}"/>` +
    (o.behind || '') +
    glow(x, 170, 250, '#ffffff', 0.8) +
    rimmed(['#ffffff', 0, -3], () =>
      figure(w, { at: [x, 176], k: 0.9, wear: uniform(w), ...o, left: armed(o.left), right: armed(o.right) }),
    ) +
    logo(type(o.font || 'pop', '誕生日', t - 64, 102, 82, { space: 2, by: i => ({ a: [-5, 3, -2][i], y: [3, -3, 2][i] }) }), o.ink, {
      dark,
      w: 6,
    }) +
    logo(
      type(o.font || 'pop', 'おめでとう！', t + 6, 188, 64, { by: i => ({ a: (i % 2) * 6 - 3, y: (i % 2) * 5 }) }),
      ['#ffffff', '#fff2e0'],
      {
        dark,
        edge: '',
        w: 6,
      },
    ) +
    ribbon(t - 98, 268, 196, o.tag, w.theme === '#e9dc69' ? '#f0a83c' : w.theme, '#ffffff', { size: 22, a: -3, space: 0 }) +
    put(o.cake, t + 126, 338, o.small || 1)
  );
};
module.exports = {
  logo,
  ribbon,
  candle,
  tier,
  plate,
  tiles,
  birthday,

  snowflake,
  fir,
  sparrow,
  beams,
  uniform,
  sleeveOf,
  firstDay,
  table,
  bubble,
  steam,
};
