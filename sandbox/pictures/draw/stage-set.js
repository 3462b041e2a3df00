// What the pictures of lessons are made of: the game's own cards, pieces, places and buttons, as large as a lesson needs them. Everything
// stands about (x, y).
const fs = require('fs');
const path = require('path');
const { dressed } = require('./outfits.js');
const thing = require('./thing.js');
const { box, clip, cut, each, f, fill, glow, lin, line, mix, oval, put, rimmed, spark } = require('./kit.js');

const [W, H] = [960, 540];
const main = () => lin(['#229fff', '#8a7bff', '#ff58fd'], 0);
const icon = (name, x, y, size, color = '#ffffff') => {
  const [, look, shapes] = fs
    .readFileSync(path.join(__dirname, `../../../content/pictures/icons/${name}.svg`), 'utf8')
    .match(/viewBox="[^"]*"([^>]*)>([^]*)<\/svg>/);
  return `<g transform="translate(${f(x)} ${f(y)}) scale(${f(size) / 48}) translate(-24 -24)"${look.replace(/fill="[^"]*"/, `fill="${color}"`)}>${shapes}</g>`;
};
const say = (words, x, y, size, color = '#ffffff', anchor = 'middle', font = 'Noto Sans CJK JP') =>
  `<text x="${f(x)}" y="${f(y + size * 0.36)}" font-family="${font}" font-weight="900" font-size="${size}" fill="${color}" text-anchor="${anchor}">${words}</text>`;
const number = (words, x, y, size, color, anchor) => say(words, x, y, size, color, anchor, 'Inter');
/// Letters that stand free on a picture.
const shout = (words, x, y, size, color = '#ffffff', edge = '#2a1060', turn = 0) =>
  put(
    say(words, 0, 0, size, edge).replace('<text', `<text stroke="${edge}" stroke-width="${size * 0.24}" stroke-linejoin="round"`) +
      say(words, 0, 0, size, color),
    x,
    y,
    1,
    turn,
  );

/// Another drawing, which fills a box.
const picture = (name, x, y, w, h, r = 0) => {
  const image = `<image href="picture:${name}" x="${f(x)}" y="${f(y)}" width="${f(w)}" height="${f(h)}" preserveAspectRatio="xMidYMid slice"/>`;
  return r ? clip(box(x, y, w, h, r), image) : image;
};
/// A place of the game with its light turned down, so that what stands before it is seen first.
const place = (name, color = '#2a1a70', dim = 0.5) =>
  picture(name, -12, -12, W + 24, H + 24) +
  `<rect width="${W}" height="${H}" fill="${color}" opacity="${dim}"/>` +
  `<rect width="${W}" height="${H}" fill="${lin([
    [color, 0],
    [color, 0, 0.55],
    [mix(color, '#0a0628', 0.5), 0.75],
  ])}"/>`;

const glass = (x, y, w, h, r = 22) =>
  cut(box(x - w / 2, y - h / 2, w, h, r), lin(['#262249', '#17142f']), { h: 9 }) + line(box(x - w / 2, y - h / 2, w, h, r), '#7d6cf0', 2.5);
const button = (words, x, y, w, h, o = {}) => {
  const shape = box(x - w / 2, y - h / 2, w, h, o.r ?? h / 2);
  const size = o.size || h * 0.42;
  const shift = o.icon ? size * 0.72 : 0;
  return (
    cut(shape, o.fill || (o.quiet ? lin(['#45408c', '#2a2659']) : main()), { h: 6 }) +
    (o.quiet ? line(shape, '#6f59f0', 2) : '') +
    (o.icon ? icon(o.icon, x - ([...words].length * size) / 2 - (words ? size * 0.28 : -shift), y, size * 1.35, o.ink) : '') +
    say(words, x + shift, y, size, o.ink)
  );
};
const tag = (words, x, y, size = 24, color = '#ff4e84', ink = '#ffffff') => {
  const w = [...words].reduce((sum, letter) => sum + (letter < '\u0100' ? 0.66 : 1), 0) * size + size * 1.3;
  return cut(box(x - w / 2, y - size * 0.85, w, size * 1.7, size * 0.85), color, { h: 3 }) + say(words, x, y, size, ink);
};

const frames = { SSR: ['#229fff', '#ff58fd'], SR: ['#ffc02d', '#ffe9a8'], R: ['#abaef7', '#d5d5ff'] };
const frame = rarity => lin(frames[rarity || 'SR'], 60);
const signs = { sun: '#f0527a', moon: '#4a8cf7', star: '#a8cc3c' };
/// A card as lists show it.
const card = (id, x, y, size, o = {}) => {
  const [half, r] = [size / 2, size * 0.125];
  const window = box(-half + 2, -half + 2, size - 4, size - 4, r);
  return put(
    cut(box(-half, -half, size, size, r), '#14142b', { h: size * 0.05 }) +
      picture(`card_icon_${id}`, -half + 2, -half + 2, size - 4, size - 4, r) +
      (o.words
        ? fill(
            box(-half + 2, half - size * 0.4, size - 4, size * 0.4 - 2, r),
            lin([
              ['#050514', 0],
              ['#050514', 0.85],
            ]),
          ) + number(o.words, 0, half - size * 0.15, size * 0.16)
        : '') +
      (o.dim ? fill(window, '#14142b', o.dim) : '') +
      line(window, o.frame || frame(o.rarity), size * 0.032) +
      (o.sign
        ? fill(oval(-half + size * 0.12, -half + size * 0.12, size * 0.13), '#14142b') +
          fill(oval(-half + size * 0.12, -half + size * 0.12, size * 0.11), signs[o.sign]) +
          icon(o.sign, -half + size * 0.12, -half + size * 0.12, size * 0.14)
        : ''),
    x,
    y,
    1,
    o.turn || 0,
  );
};
/// A card's whole picture, as its own screen shows it.
const largeCard = (id, x, y, w, o = {}) => {
  const h = w * 0.5625;
  const shape = box(-w / 2, -h / 2, w, h, w * 0.035);
  return put(
    cut(shape, '#14142b', { h: w * 0.025 }) +
      picture(`card_illust_thumbnail_${id}`, -w / 2, -h / 2, w, h, w * 0.035) +
      line(shape, frame(o.rarity), w * 0.013),
    x,
    y,
    1,
    o.turn || 0,
  );
};
/// A picture that ships with the app.
const app = (name, x, y, width, turn = 0) => put(thing.inlay(`../../../content/pictures/${name}.svg`, width), x, y, 1, turn);
const item = (name, x, y, size, turn = 0) => put(picture(name, -size / 2, -size / 2, size, size), x, y, 1, turn);
/// An item in its frame, with how many there are.
const tile = (name, x, y, size, count, color = '#ffc02d') =>
  cut(box(x - size / 2, y - size / 2, size, size, size * 0.15), '#14142b', { h: size * 0.05 }) +
  line(box(x - size / 2, y - size / 2, size, size, size * 0.15), color, size * 0.028) +
  item(name, x, y - (count ? size * 0.06 : 0), size * 0.78) +
  (count
    ? (() => {
        const w = count.length * size * 0.14 + size * 0.14;
        return (
          fill(box(x + size * 0.46 - w, y + size * 0.24, w, size * 0.26, size * 0.13), '#5a48bf') +
          number(count, x + size * 0.46 - w / 2, y + size * 0.37, size * 0.2)
        );
      })()
    : '');

/// What small actors did on the reel's stage, as players keep it.
const snapshot = (name, x, y, size, turn = 0) =>
  put(
    cut(box(-size / 2, -size / 2, size, size, size * 0.07), '#f6f3ff', { h: size * 0.045 }) +
      clip(
        box(-size * 0.455, -size * 0.455, size * 0.91, size * 0.91, size * 0.045),
        thing.inlay(`../../../content/pictures/snapshots/sample-${name}.svg`, size * 0.92),
      ),
    x,
    y,
    1,
    turn,
  );

/// Somebody of the cast in a card's clothes.
const person = (number, x, y, k, o = {}) =>
  glow(x, y, 330 * k, '#fff0d8', 0.5) + rimmed(['#ffffff', 0, -3], () => dressed(number, { at: [x, y], k, ...o }));
/// A small actor of the reel, who stands at (x, y).
const actor = (id, pose, x, y, k = 0.5, flip = 0) =>
  fill(oval(x, y, 90 * k, 13 * k), '#120a38', 0.4) +
  put(`<image href="small:${id} ${pose}" x="-176" y="-440" width="352" height="440"/>`, x, y + 3 * k, k, 0, flip);

// What arms do: they belong to the viewer's left or right.
const flip = arm => ({ ...arm, to: [-arm.to[0], arm.to[1]], elbow: arm.elbow && [-arm.elbow[0], arm.elbow[1]], turn: -(arm.turn || 0) });
const arms = {
  point: { to: [232, 104], elbow: [214, 224], hand: 'uccc in', turn: 40 },
  show: { to: [236, 96], elbow: [212, 224], hand: 'uuuu out', turn: 24 },
  wave: { to: [180, 60], elbow: [222, 260], hand: 'uuuu out', turn: 10 },
  cheer: { to: [170, 20], elbow: [216, 220], hand: 'cccc in', turn: 0 },
};

/// What the game lays on a control that wants a tap.
const hint = (x, y, w, h, r = 24) =>
  line(box(x - w / 2, y - h / 2, w, h, r), '#33ffcc', 16, 0.25) + line(box(x - w / 2, y - h / 2, w, h, r), '#33ffcc', 6);
const finger = (x, y, size = 92) =>
  put(
    icon('hand', 3, 5, size + 8, '#160b40').replace('<g ', '<g opacity=".45" ') +
      icon('hand', 0, 0, size, '#ffffff').replace('<g ', '<g stroke="#3a2a80" stroke-width="1.6" stroke-linejoin="round" '),
    x + size * 0.1,
    y + size * 0.4,
    1,
    -14,
  );
/// From one thing to what becomes of it.
const arrow = (x, y, size = 60, turn = 0, color = '#33ffcc') =>
  put(cut('M-34 -13H4V-32L40 0L4 32V13H-34Q-40 13 -40 7V-7Q-40 -13 -34 -13Z', color, { h: 5 }), x, y, size / 76, turn);
const sparks = places => places.map(([x, y, size]) => fill(spark(x, y, size), '#ffffff')).join('');
const gauge = (x, y, w, h, part, color) =>
  fill(box(x - w / 2, y - h / 2, w, h, h / 2), '#0d0a26') +
  line(box(x - w / 2, y - h / 2, w, h, h / 2), '#6f59f0', 2) +
  fill(box(x - w / 2 + 4, y - h / 2 + 4, Math.max((w - 8) * part, h - 8), h - 8, h / 2 - 4), color || lin(['#7a8cff', '#c26aff'], 0));

/// A part of the puzzle's board: each letter is a piece (1 to 6, or one of `others`), a dot an empty cell. Cells in
/// `lit` shine; `under` lies below pieces.
const board = (rows, x, y, size, o = {}) => {
  const [columns, height] = [rows[0].length, rows.length];
  const [left, top] = [x - (columns * size) / 2, y - (height * size) / 2];
  const cell = (c, r) => [left + (c + 0.5) * size, top + (r + 0.5) * size];
  const cells = rows.flatMap((row, r) => [...row].map((letter, c) => [letter, c, r]));
  const whole = box(left, top, columns * size, height * size);
  const isLit = (c, r) => o.lit?.some(([a, b]) => a === c && b === r);
  return (
    line(whole, '#1a0c40', size * 0.34, 0.4) +
    line(whole, '#e8dcff', size * 0.13) +
    fill(whole, '#1b1640') +
    cells
      .map(([letter, c, r]) => {
        const [u, v] = cell(c, r);
        const k = size * 0.9;
        const name = o.others?.[letter] || (letter === '.' ? '' : `piece_icon_${letter}`);
        return [
          fill(box(u - k / 2, v - k / 2, k, k, size * 0.14), isLit(c, r) ? '#fff6d8' : '#ffffff', isLit(c, r) ? 0.85 : 0.08) +
            (isLit(c, r) ? line(box(u - k / 2, v - k / 2, k, k, size * 0.14), '#ffe14d', 4) : ''),
          (o.under || [])
            .filter(([a, b]) => a === c && b === r)
            .map(([, , below]) => item(below, u, v, size * 0.98))
            .join('') +
            (isLit(c, r) ? glow(u, v, size * 0.7, '#fff0a0', 0.8) : '') +
            (name ? item(name, u, v, size * (isLit(c, r) ? 1 : 0.92)) : ''),
        ];
      })
      .reduce(([a, b], [c, d]) => [a + c, b + d], ['', ''])
      .join('')
  );
};
/// Two pieces change places.
const swap = (x, y, size, turn = 0) => {
  const half = 'M-26 -4A28 28 0 0 1 24 -14L32 -20L34 8L7 2L14 -6A16 16 0 0 0 -13 -2Z';
  return put(
    each(2, i => put(cut(half, '#ffffff', { h: 4 }) + line(half, '#3a2a80', 2.5), 0, 0, 1, i * 180)),
    x,
    y,
    size / 64,
    turn,
  );
};
/// The line of light that runs over the board with the beat.
const beat = (x, y, w) =>
  fill(
    box(x - w / 2, y - 70, w, 70),
    lin([
      ['#2a9cff', 0],
      ['#2a9cff', 0.5],
    ]),
  ) +
  line(`M${x - w / 2} ${y}H${x + w / 2}`, '#4ab8ff', 14, 0.5) +
  line(`M${x - w / 2} ${y}H${x + w / 2}`, '#ffffff', 5) +
  [-1, 1]
    .map(side => fill(oval(x + (side * w) / 2, y, 19), '#4a8cf7') + fill(`M${x + (side * w) / 2 - 11} ${y - 7}h22l-11 17Z`, '#ffffff'))
    .join('');

module.exports = {
  actor, app, arms, arrow, beat, board, button, card, finger, flip, gauge, glass, hint, icon, item, largeCard, number, person, picture, place,
  say, shout, snapshot, sparks, swap, tag, tile,
}; // prettier-ignore
