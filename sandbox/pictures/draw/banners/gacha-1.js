// Three cards for the first day. The star on the middle one is still warm.
// prettier-ignore
const { type, logo, ribbon, figure, cut, fill, line, lin, box, oval, put, rimmed, glow, rays, star, spark, scatter, uniform, who, sleeveOf } = require('../kit.js');
exports.title = 'はじめての3連ガチャ';
exports.shade = '#5a1030';
const card = (c, a, x, y, k = 1) =>
  put(
    cut(box(-62, -88, 124, 176, 12), '#ffffff', { h: 6 }) +
      fill(box(-53, -79, 106, 158, 8), lin(c)) +
      line(oval(0, 0, 40), '#ffffff', 5, 0.9) +
      fill(star(0, 0, 27), '#ffffff'),
    x,
    y,
    k,
    a,
  );
exports.draw = () =>
  `<rect width="900" height="360" fill="${lin(['#e8386c', ['#ff6a5a', 1, 0.5], '#ffae4e'], 20)}"/>` +
  rays(700, 200, 900, 24, '#ffffff', 0.16, 3) +
  glow(700, 180, 270, '#fff0b8', 0.9) +
  rimmed(['#ffffff', 0, -3], () =>
    figure('akane', {
      at: [700, 166],
      k: 0.9,
      roll: -7,
      head: { yaw: -0.12, mouth: 'laugh', brows: 'up' },
      wear: uniform(who('akane')),
      left: {
        to: [-112, 236],
        elbow: [-216, 330],
        hand: 'round',
        turn: -50,
        flip: 1,
        handLast: 1,
        sleeve: sleeveOf(who('akane')),
        upright: 1,
        holds:
          card(['#ffd65c', '#ff8a3c'], -22, 14, -14, 1.06) +
          card(['#8ae0ff', '#4a6af0'], 20, 212, -14, 1.06) +
          card(['#ff8ac8', '#a84af0'], -1, 112, -24, 1.12),
      },
      right: { to: [112, 236], elbow: [216, 330], hand: 'round', turn: 50, flip: 0, handLast: 1, sleeve: sleeveOf(who('akane')) },
    }),
  ) +
  logo(type('pop', 'はじめての', 236, 96, 66, { by: i => ({ a: (i % 2) * 6 - 3 }) }), ['#ffffff', '#fff0d0'], {
    dark: '#b8203c',
    edge: '',
    w: 6,
  }) +
  logo(type('dela', '3', 88, 252, 176), ['#fff0a0', ['#ffc02e', 1, 0.5], '#ff7a2a'], { dark: '#b8203c', w: 8 }) +
  logo(type('dela', '連ガチャ', 314, 236, 82), ['#ff8a5a', '#e02a4a'], { dark: '#7a1434', w: 7 }) +
  ribbon(262, 304, 340, '最初の なかまに 会おう', '#ffc83c', '#7a1434', { size: 25 }) +
  scatter(
    20,
    [20, 20, 860, 330],
    [
      [706, 170, 180, 200],
      [250, 180, 260, 150],
    ],
    (x, y, i) => fill(i % 2 ? star(x, y, 11) : spark(x, y, 13), '#ffffff'),
  );
