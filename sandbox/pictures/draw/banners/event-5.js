// She sends the songs up, the other reads out the cards that come back.
const { figure, fill, glow, line, lin, oval, put, rimmed, scatter, sleeveOf, spark, uniform, who, cut, box, text } = require('../kit.js');
const logo = require('../logos/event-5.js');
exports.title = logo.title;
exports.shade = '#0c0a3a';
const card = () => cut(box(-44, -30, 88, 60, 5), '#fffaf0', { h: 4 }) + text('曲', 0, 14, 40, '#fd3aa0');
exports.draw = () =>
  `<rect width="900" height="360" fill="${lin(['#100c46', ['#3a2a9a', 1, 0.55], '#c85ad0'])}"/>` +
  scatter(90, [0, 0, 900, 300], [], (x, y, i) => fill(i % 7 ? oval(x, y, 1 + (i % 3) * 0.5) : spark(x, y, 8), '#ffffff', 0.85)) +
  glow(680, 190, 340, '#ffc8f0', 0.7) +
  [90, 150, 210, 270].map((R, i) => line(`M${700 - R} 40A${R} ${R * 0.8} 0 0 0 ${700 + R} 40`, '#8ae0ff', 6 - i, 0.8 - i * 0.15)).join('') +
  rimmed(
    ['#ffffff', 0, -3],
    () =>
      figure('hikari', {
        at: [808, 186],
        k: 0.76,
        roll: 7,
        head: { yaw: -0.3, mouth: 'sing', eyes: 'calm', brows: 'up' },
        wear: uniform(who('hikari')),
        right: { to: [150, 200], hand: 'hold', sleeve: sleeveOf(who('hikari')), upright: 1, holds: put(card(), 10, -40, 0.9, 8) },
      }) +
      figure('momoka', {
        at: [616, 180],
        k: 0.86,
        roll: -7,
        head: { yaw: 0.2, mouth: 'laugh', brows: 'up' },
        wear: uniform(who('momoka')),
        left: { to: [-206, 70], hand: 'uccc in', turn: -8, sleeve: sleeveOf(who('momoka')) },
      }),
  ) +
  put(logo.draw(), -34, 18, 0.66) +
  put(card(), 470, 300, 0.8, -14);
