// From the shade into the sun is eleven steps. He takes three.
const { lin, fill, line, oval, type, figure, leg, who, duo, rimmed, clip, rays } = require('../kit.js');
exports.title = '陽だまりダッシュ';
exports.shade = '#8a3a10';
exports.draw = () => {
  const k = who('haruto'),
    jeans = { c: '#2a4a9a', w: [104, 84, 56], shoe: ['sneaker', '#e04d21'] };
  const he = () =>
    figure('haruto', {
      at: [300, 196],
      k: 0.8,
      roll: -5,
      lean: 8,
      head: { yaw: 0.35, mouth: 'laugh', brows: 'up' },
      hem: 356,
      under:
        leg(k, [-40, 460], [-170, 540], [-300, 430], { ...jeans, turn: 20 }) +
        leg(k, [-30, 460], [130, 470], [170, 640], { ...jeans, turn: -30 }),
      wear: ['knit', { c: '#ffffff', neck: '#e04d21', stripe: '#ffb070' }],
      left: { to: [-230, 250], elbow: [-220, 80], hand: 'cccc in', sleeve: { c: '#ffffff', upTo: 0.36, cuff: '#e04d21', cuffLong: 10 } },
      right: { to: [262, 20], hand: 'uuuu out', sleeve: { c: '#ffffff', upTo: 0.36, cuff: '#e04d21', cuffLong: 10 } },
    });
  const edge = 'M0 0L250 0L330 600L0 600Z';
  return (
    `<rect width="600" height="600" fill="${lin(['#ffd23c', '#ff9a3c'])}"/>` +
    rays(470, 120, 760, 22, '#fff0a8', 0.6, 6) +
    fill(oval(470, 120, 96), '#fffbe0') +
    rimmed(['#fffbe0', 3, -3], he) +
    clip(edge, fill(edge, lin(['#3a4a8a', '#26306a'])) + duo('#1a2458', '#a8b8ec', he)) +
    fill(type('dela', '陽だまり', 22, 84, 60, { anchor: 'start' }), '#ffffff') +
    fill(type('dela', 'ダッシュ', 578, 566, 84, { anchor: 'end', tilt: 0.24 }), '#d8301a') +
    line('M-10 470L120 470M-10 420L70 420M-10 520L160 520', '#ffffff', 9, 0.5)
  );
};
