// The pen: shapes as paths, colours under the hour's light, soft shadows and glows without filters, which are slow.
const { hours, mix, tint } = require('./light.js');

let hour, lamp, defs, known;
function start(name) {
  hour = { name, ...hours[name] };
  lamp = 0;
  defs = [];
  known = new Map();
}
const now = () => hour;
const finish = body => `<svg xmlns="http://www.w3.org/2000/svg" width="2100" height="1200" viewBox="0 0 2100 1200">
<defs>${defs.join('')}</defs>
${body}
</svg>
`;

// ---- putting things together
const all = (...parts) => parts.flat(9).filter(Boolean).join('');
const repeat = (count, draw) => Array.from({ length: count }, (_, i) => draw(i));
function group(x, y, size, ...parts) {
  const scale =
    size == 1
      ? ''
      : ` scale(${[size]
          .flat()
          .map(v => n(v, 3))
          .join(' ')})`;
  return `<g transform="translate(${pt([x, y])})${scale}">${all(parts)}</g>`;
}
const turned = (angle, ...parts) => `<g transform="rotate(${angle})">${all(parts)}</g>`;
// Puts something into the definitions, once, and returns its name.
function define(text) {
  if (!known.has(text)) {
    known.set(text, 'd' + known.size.toString(36));
    defs.push(text.replace(/^<\w+/, `$& id="${known.get(text)}"`));
  }
  return known.get(text);
}
// For things that stand in several places: they are drawn once.
const again = (...parts) => `<use href="#${define(`<g>${all(parts)}</g>`)}"/>`;
const through = (outline, ...view) => `<g clip-path="url(#${define(`<clipPath><path d="${outline}"/></clipPath>`)})">${all(view)}</g>`;

// ---- numbers. random(seed) always throws alike: r() is below 1, r(a) below a, r(a, b) between both
const n = (v, digits = 1) => String(+v.toFixed(digits)).replace(/^(-?)0\./, '$1.');
const pt = p => n(p[0]) + ' ' + n(p[1]);
// Points on a circle, clockwise from the top; `shift` turns them by a part of their distance.
const ring = (count, r, x = 0, y = 0, shift = 0) =>
  repeat(count, i => {
    const a = ((i + shift) * 2 * Math.PI) / count;
    return [x + Math.sin(a) * r, y - Math.cos(a) * r];
  });
function random(seed) {
  let s = seed * 7919 + 17;
  return (a = 1, b) => {
    s = (s * 16807) % 2147483647;
    const v = s / 2147483647;
    return b === undefined ? v * a : a + v * (b - a);
  };
}

// ---- colours
const c = (hex, far = 0) => tint(hour, hex, lamp, far); // paper under the hour's light
const shade = (hex, k) => mix(hex, k < 0 ? '#2a1a66' : '#fff6ea', Math.abs(k)); // darker below 0, lighter above
// Everything that `draw` draws lies in a lamp's light (0 to 1).
function lit(k, draw) {
  const before = lamp;
  lamp = k;
  const drawn = all(draw());
  lamp = before;
  return drawn;
}
// Gradients: a list of colours, or of [colour, alpha, place]. They run downwards or along a vector, x1 y1 x2 y2,
// in the shape's own box; with `whole` in the picture's units.
const stops = list =>
  list
    .map((stop, i) => {
      const [color, alpha = 1, at = i / (list.length - 1)] = [stop].flat();
      return `<stop offset="${n(at, 2)}" stop-color="${color}"${alpha < 1 ? ` stop-opacity="${n(alpha, 2)}"` : ''}/>`;
    })
    .join('');
function fade(list, [x1, y1, x2, y2] = [0, 0, 0, 1], whole = false) {
  const where = `x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}"${whole ? ' gradientUnits="userSpaceOnUse"' : ''}`;
  return `url(#${define(`<linearGradient ${where}>${stops(list)}</linearGradient>`)})`;
}
const round = (list, more = '') => `url(#${define(`<radialGradient${more}>${stops(list)}</radialGradient>`)})`;

// ---- outlines
const poly = points => 'M' + points.map(pt).join('L') + 'Z';
const wire = points => 'M' + points.map(pt).join('L');
function box(x, y, w, h, r = 0) {
  const [R, B] = [x + w, y + h];
  return r
    ? `M${pt([x + r, y])}H${n(R - r)}Q${pt([R, y])} ${pt([R, y + r])}V${n(B - r)}Q${pt([R, B])} ${pt([R - r, B])}` +
        `H${n(x + r)}Q${pt([x, B])} ${pt([x, B - r])}V${n(y + r)}Q${pt([x, y])} ${pt([x + r, y])}Z`
    : `M${pt([x, y])}H${n(R)}V${n(B)}H${n(x)}Z`;
}
function oval(x, y, a, b = a) {
  const [p, q] = [a * 0.552, b * 0.552],
    turn = (...points) => 'C' + points.map(pt).join(' ');
  return (
    'M' +
    pt([x - a, y]) +
    turn([x - a, y - q], [x - p, y - b], [x, y - b]) +
    turn([x + p, y - b], [x + a, y - q], [x + a, y]) +
    turn([x + a, y + q], [x + p, y + b], [x, y + b]) +
    turn([x - p, y + b], [x - a, y + q], [x - a, y]) +
    'Z'
  );
}

// ---- paper
const path = (d, fill, more = '') => `<path d="${all(d)}" fill="${fill}"${more && ' ' + more}/>`;
const line = (d, color, width, more = '') => path(d, 'none', `stroke="${color}" stroke-width="${n(width)}"${more && ' ' + more}`);
// A line with round ends.
const thread = (d, color, width) => line(d, color, width, 'stroke-linecap="round" stroke-linejoin="round"');
const dots = (points, r, color, more = '') =>
  line(
    points.map(p => `M${pt(p)}h0`),
    color,
    r * 2,
    'stroke-linecap="round"' + (more && ' ' + more),
  );
// The soft shadow that a sheet throws on what is behind it: a few wide, faint lines.
function shadow(d, size = 1) {
  const id = define(`<path d="${d}"/>`),
    lines = [26, 20, 14, 9, 4].map(w => `<use href="#${id}" stroke-width="${n(w * size)}"/>`);
  return (
    `<g fill="none" stroke="${hour.dark}" stroke-opacity=".08" stroke-linejoin="round"` +
    ` transform="translate(0 ${n(5 * size)})">${all(lines)}</g>`
  );
}
const sheet = (d, fill, size = 1) => shadow(d, size) + path(d, fill);

// ---- light
// A lamp's glow. It is there as far as the hour wants lamps.
function glow(x, y, r, k = 1, color = '#ffd08a') {
  const l = hour.lamps * k;
  return (
    l &&
    path(
      oval(x, y, r),
      round([
        [color, 0.75 * l],
        [mix(color, '#ff8a6b', 0.5), 0.32 * l, 0.28],
        ['#ff7f9b', 0.08 * l, 0.62],
        ['#ff7f9b', 0],
      ]),
    )
  );
}
// The light that a lamp throws on the ground.
const pool = (x, y, r, k = 1) =>
  hour.lamps &&
  path(
    oval(x, y, r, r * 0.2),
    round([
      ['#ffd08a', 0.45 * k * hour.lamps],
      ['#ff8a7b', 0.12 * k * hour.lamps, 0.55],
      ['#ff8a7b', 0],
    ]),
  );
// Light that falls in from outside, strongest at its upper end.
const ray = (d, k = 1) =>
  path(
    d,
    fade([
      [hour.ray[0], hour.ray[1] * k],
      [hour.ray[0], 0],
    ]),
  );
// What is so near that it is out of focus: many faint prints of it, a little apart. A blur would take far longer.
function near(...things) {
  const id = define(`<g>${all(things)}</g>`);
  const prints = repeat(14, i => {
    const a = i * 2.4,
      r = 2.2 * Math.sqrt(i);
    return `<use href="#${id}" x="${n(Math.cos(a) * r)}" y="${n(Math.sin(a) * r)}"/>`;
  });
  return `<g fill-opacity=".24" stroke-opacity=".24">${all(prints.reverse())}</g>`;
}
// The brightness about a window or wherever the sky comes in.
const bloom = (x, y, r, k = 1) =>
  path(
    oval(x, y, r),
    round([
      [hour.ray[0], hour.ray[1] * k, 0.2],
      [hour.ray[0], hour.ray[1] * k * 0.3, 0.6],
      [hour.ray[0], 0],
    ]),
  );
// Darker corners and foot: they lead the eye to the middle and carry the game's controls.
const veil = () =>
  all(
    path(
      box(0, 0, 2100, 1200),
      round(
        [
          [hour.dark, 0, 0.55],
          [hour.dark, 0.5 * hour.veil],
        ],
        ' cy=".42" r=".72"',
      ),
    ),
    path(
      box(0, 760, 2100, 440),
      fade([
        [hour.dark, 0],
        [hour.dark, 0.65 * hour.veil],
      ]),
    ),
  );

module.exports = {
  start,
  now,
  finish,
  all,
  repeat,
  group,
  turned,
  again,
  through,
  n,
  pt,
  ring,
  random,
  c,
  shade,
  mix,
  lit,
  fade,
  round,
  poly,
  wire,
  box,
  oval,
  path,
  line,
  thread,
  dots,
  shadow,
  sheet,
  glow,
  pool,
  ray,
  bloom,
  near,
  veil,
};
