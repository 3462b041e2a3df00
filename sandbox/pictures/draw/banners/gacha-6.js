// Every morning one capsule. He's been here since six.
// prettier-ignore
const { type, logo, ribbon, figure, cut, fill, line, lin, oval, put, rimmed, glow, beams, star, who, uniform, sleeveOf, cloud, ground, mix } = require('../kit.js');
exports.title = '毎日無料ガチャ';
exports.shade = '#1a5a4a';
const capsule = (x, y, R, c, a = 0) =>
  put(
    cut(oval(0, 0, R), lin(['#ffffff', '#e8f4ff']), {
      h: 5,
      inside:
        fill(star(0, -R * 0.3, R * 0.38), '#ffd04a') +
        fill(`M${-R} 0Q0 ${R * 0.34} ${R} 0L${R} ${R}L${-R} ${R}Z`, lin([mix(c, '#ffffff', 0.25), c])),
    }) + line(`M${-R * 0.7} ${-R * 0.3}Q${-R * 0.5} ${-R * 0.72} ${-R * 0.1} ${-R * 0.8}`, '#ffffff', R * 0.12),
    x,
    y,
    1,
    a,
  );
exports.draw = () =>
  `<rect width="900" height="360" fill="${lin(['#7ad8f4', ['#d0f4ff', 1, 0.7], '#fffbe0'])}"/>` +
  glow(690, 190, 300, '#fffbe0', 0.95) +
  fill(oval(690, 210, 150), '#fff0a0') +
  beams(690, 210, 166, '#ffc83c', { n: 28, l: 30, w: 9 }) +
  cloud(70, 60, 0.6, '#ffffff', 3) +
  cloud(470, 40, 0.5, '#ffffff', 3) +
  ground(
    [
      [-10, 310],
      [300, 296],
      [620, 306],
      [910, 290],
    ],
    '#8ad88a',
    { h: 6, to: 370 },
  ) +
  rimmed(['#ffffff', 0, -3], () =>
    figure('wakaba', {
      at: [676, 194],
      k: 0.76,
      roll: -8,
      head: { yaw: 0.05, mouth: 'laugh', eyes: 'happy', brows: 'up' },
      wear: uniform(who('wakaba')),
      left: { to: [-150, 236], elbow: [-216, 320], hand: 'flat', turn: 40, flip: 0, sleeve: sleeveOf(who('wakaba')), handLast: 1 },
      right: {
        to: [206, 50],
        hand: 'flat',
        turn: 30,
        flip: 1,
        sleeve: sleeveOf(who('wakaba')),
        handLast: 1,
        upright: 1,
        holds: capsule(-26, -104, 62, '#ff7a9a', -14),
      },
    }),
  ) +
  [
    [40, 300, 28, '#ffd04a', 20],
    [116, 322, 34, '#5ac8f0', -30],
    [470, 318, 30, '#a88af0', 14],
    [544, 304, 22, '#ff9a5a', -20],
    [848, 316, 32, '#5ad0a0', 30],
  ]
    .map(a => capsule(...a))
    .join('') +
  logo(type('pop', '毎日', 118, 116, 96, { by: i => ({ a: i * 8 - 4 }) }), ['#8af0c8', ['#2ac08a', 1, 0.5], '#1a8a6a'], {
    dark: '#0e4a44',
    w: 7,
  }) +
  logo(type('pop', '無料', 330, 128, 120, { by: i => ({ a: i * 6 - 3 }) }), ['#ffe08a', ['#ff9a3c', 1, 0.5], '#f0502a'], {
    dark: '#7a2014',
    w: 8,
  }) +
  logo(type('pop', 'ガチャ', 250, 238, 96, { by: i => ({ a: [-4, 0, 4][i] }) }), ['#ffffff', '#d8fff0'], {
    dark: '#0e6a5a',
    edge: '',
    w: 7,
  }) +
  ribbon(250, 290, 250, '1日1回 あさ4時から', '#ff7a9a', '#ffffff', { size: 23 });
