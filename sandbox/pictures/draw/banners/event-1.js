// A cinema of snow, and cocoa for two.
const { figure, cut, fill, lin, oval, each, put, rimmed, glow, fir, ground, scatter, snowflake, steam, star } = require('../kit.js');
const logo = require('../logos/event-1.js');
exports.title = logo.title;
exports.shade = '#14104a';
exports.draw = () => {
  const coat = { c: '#ffffff', cuff: '#8bccd6', w: [80, 76, 64] },
    mug = c =>
      put(
        cut('M-40 -50L40 -50L34 40L-34 40Z', lin(['#ff8a7a', c]), { h: 4 }) + fill(star(0, -4, 20), '#fff0c8') + steam(0, -62, 60),
        6,
        -44,
      );
  const scarf = c => () => cut('M-70 -30C-92 20 -40 56 0 56C40 56 92 20 70 -30C30 0 -30 0 -70 -30Z', lin([c, c]), { h: 6 });
  return (
    `<rect width="900" height="360" fill="${lin(['#1a1a62', ['#4a4ab8', 1, 0.6], '#c89ae0'])}"/>` +
    scatter(60, [0, 0, 900, 200], [], (x, y, i) => fill(oval(x, y, 1 + (i % 3) * 0.5), '#ffffff', 0.8)) +
    each(9, i => fir(430 + i * 62, 300, 150 + ((i * 47) % 60), '#3a4aa0', '#dce4ff')) +
    glow(690, 170, 300, '#ffe0a8', 0.8) +
    ground(
      [
        [-10, 300],
        [300, 280],
        [620, 300],
        [910, 276],
      ],
      '#eef0ff',
      { h: 5, to: 370 },
    ) +
    rimmed(
      ['#fff0c8', 0, -3],
      () =>
        figure('aoi', {
          at: [802, 178],
          k: 0.8,
          roll: 8,
          head: { yaw: -0.25, mouth: 'smile', eyes: 'wink' },
          wear: ['jacket', { c: '#e8ecff', shirt: '#3f60be', lapel: '#c8d0f4', buttons: '#3f60be' }],
          cape: scarf('#3f60be'),
        }) +
        figure('haruto', {
          at: [596, 192],
          k: 0.82,
          roll: -7,
          head: { yaw: 0.2, mouth: 'laugh', brows: 'up' },
          wear: ['jacket', { c: '#fff4e6', shirt: '#e04d21', lapel: '#ffe0c0', buttons: '#e04d21' }],
          cape: scarf('#f0602c'),
          right: {
            to: [150, 170],
            elbow: [206, 300],
            hand: 'grip',
            turn: -8,
            flip: 0,
            upright: 1,
            handLast: 1,
            sleeve: coat,
            glove: '#2c7f8e',
            holds: mug('#c8344a'),
          },
        }),
    ) +
    put(logo.letters(6), -32, 40, 0.73) +
    scatter(
      40,
      [0, 0, 900, 360],
      [
        [606, 180, 90, 110],
        [782, 170, 84, 110],
        [250, 150, 240, 125],
      ],
      (x, y, i) => (i % 6 ? fill(oval(x, y, 2 + (i % 3)), '#ffffff', 0.9) : snowflake(x, y, 11 + (i % 3) * 4)),
    )
  );
};
