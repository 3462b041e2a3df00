// All twenty-one are in it. The machine has been shaken, as a precaution.
// prettier-ignore
const { type, logo, ribbon, figure, cut, fill, line, lin, box, oval, each, put, rimmed, glow, names, who, mix, star, spark, scatter, clip, uniform } = require('../kit.js');
exports.title = 'スタンダードガチャ';
exports.shade = '#1a0e40';
exports.draw = () => {
  const ball = (x, y, R, c, a) =>
    put(
      fill(oval(0, 0, R), '#ffffff') +
        fill(star(0, -R * 0.3, R * 0.4), c, 0.7) +
        fill(`M${-R} 0Q0 ${R * 0.4} ${R} 0C${R} ${R * 1.33} ${-R} ${R * 1.33} ${-R} 0Z`, lin([mix(c, '#ffffff', 0.3), c])) +
        line(oval(0, 0, R), mix(c, '#1b1148', 0.3), 2),
      x,
      y,
      1,
      a,
    );
  // Twenty-one of them, in rows of four, five, five, four and three.
  const at = [4, 5, 5, 4, 3].flatMap((n, j) =>
    Array.from({ length: n }, (_, i) => [640 + (i - (n - 1) / 2) * 44 + (j % 2) * 5, 202 - j * 37]),
  );
  return (
    `<rect width="900" height="360" fill="${lin(['#4a2fb0', '#a84ad8', '#ff8ac0'], 20)}"/>` +
    each(13, i => fill(`M${i * 80 - 120} 0L${i * 80 - 80} 0L${i * 80 - 180} 360L${i * 80 - 220} 360Z`, '#ffffff', 0.06)) +
    glow(640, 170, 300, '#ffffff', 0.6) +
    rimmed(
      ['#ffffff', 0, -3],
      () =>
        figure('tsukasa', {
          at: [800, 178],
          k: 0.8,
          roll: 6,
          head: { yaw: -0.4, mouth: 'smirk', gaze: [-0.5, 0] },
          wear: uniform(who('tsukasa')),
        }) +
        figure('hikari', {
          at: [484, 184],
          k: 0.78,
          roll: -8,
          head: { yaw: 0.35, mouth: 'open', brows: 'up', gaze: [0.4, 0] },
          wear: uniform(who('hikari')),
        }),
    ) +
    cut('M566 190L714 190L736 400L544 400Z', lin(['#ff5a6a', '#c8284a']), { h: 9 }) +
    cut(
      oval(640, 122, 122, 114),
      lin([
        ['#ffffff', 0.95],
        ['#d8e8ff', 0.95],
      ]),
      { h: 9 },
    ) +
    clip(oval(640, 122, 116, 108), names.map((n, i) => ball(...at[i], 22, who(n).theme, ((i * 57) % 80) - 40)).join('')) +
    fill('M548 90C566 50 600 26 640 22C606 40 576 70 566 110C560 118 546 108 548 90Z', '#ffffff', 0.85) +
    line(oval(640, 122, 122, 114), '#ffffff', 6) +
    cut(box(546, 222, 188, 22, 8), '#ffd98a', { h: 4 }) +
    cut(oval(640, 296, 38), '#ffffff', { h: 5 }) +
    cut(box(604, 287, 72, 18, 9), '#ffb83c', { h: 3 }) +
    logo(type('dela', 'スタンダード', 210, 142, 62, { by: i => ({ a: (i % 2) * 4 - 2 }) }), ['#ffffff', '#ffe0f4'], {
      dark: '#3a1a8a',
      edge: '',
      w: 7,
    }) +
    logo(type('dela', 'ガチャ', 210, 238, 100), ['#fff0a0', ['#ffc02e', 1, 0.5], '#ff7a2a'], { dark: '#3a1a8a', w: 8 }) +
    ribbon(210, 292, 250, 'いつでも 全員登場', '#33c8a8', '#ffffff', { size: 23 }) +
    scatter(14, [20, 10, 400, 340], [[210, 180, 200, 120]], (x, y, i) => fill(spark(x, y, 11 + (i % 3) * 4), '#ffffff'))
  );
};
