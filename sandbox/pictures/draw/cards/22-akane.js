// The rehearsal went wrong; tea first. The script floats in the second cup.
const { place, figure, glow, fill, line, cut, put, lin, oval, star, rimmed } = require('../kit.js');
exports.title = '仕切り直しの紅茶';
exports.shade = '#3a1020';
exports.draw = () => {
  const pot = put(
    cut('M-70 -40C-80 30 -40 60 0 60C40 60 80 30 70 -40C50 -66 -50 -66 -70 -40Z', lin(['#ffffff', '#ffb0b4']), { h: 6 }) +
      line('M66 -20C120 -50 120 40 52 40', '#ffd0d0', 14) +
      cut('M-66 20C-110 10 -110 -40 -142 -50L-128 -66C-90 -60 -84 -20 -60 -20Z', '#ffe0e0', { h: 4 }) +
      cut('M-44 -52C-20 -76 20 -76 44 -52Z', '#c8303e', { h: 3 }) +
      fill(oval(0, -76, 11), '#ffd27a') +
      fill(star(0, 4, 24), '#c8303e'),
    -62,
    -38,
    0.92,
    -24,
  );
  const tea = (x, y, k) =>
    put(
      cut('M-70 -34L70 -34C70 20 44 44 0 44C-44 44 -70 20 -70 -34Z', lin(['#ffffff', '#ffd0d0']), { h: 5 }) +
        line('M68 -22C106 -28 104 24 56 22', '#ffe4e4', 11) +
        fill(oval(0, -34, 70, 13), '#c8642c') +
        cut('M-96 44C-60 62 60 62 96 44Z', '#ffffff', { h: 4 }),
      x,
      y,
      k,
    );
  let s = place('cafe-evening', 980, 560, 1.35, '#ffb08a', 0.22) + glow(905, 420, 460, '#fff0dc', 0.8);
  const sleeve = { c: '#ffffff', upTo: 0.64, cuff: '#ffd8d8', w: [70, 66, 56] };
  s += rimmed(['#fff0dc', 0, -4], () =>
    figure('akane', {
      at: [905, 440],
      k: 1.36,
      roll: 5,
      head: { yaw: 0.55, pitch: -0.1, mouth: 'soft', eyes: 'open', gaze: [0.4, 0.5] },
      wear: ['vest', { kind: 'suit', c: '#c02c36', shirt: '#ffffff', tie: '#7a1424', buttons: '#ffd27a', below: '#3a1a34' }],
      left: {
        to: [108, 352],
        elbow: [-86, 390],
        hand: 'flat',
        turn: 0,
        flip: 1,
        sleeve,
        upright: 1,
        carries: tea(100, -50, 0.86),
        handLast: 1,
      },
      right: { to: [316, 10], hand: 'grip', turn: 6, sleeve, upright: 1, holds: pot, handLast: 1 },
      over:
        line('M121 -20C148 40 162 160 163 264', '#e0863c', 10) +
        line('M125 -14C148 50 159 160 160 258', '#ffd8a0', 3) +
        line('M200 250C190 230 210 216 198 196', '#ffffff', 5, 0.6),
    }),
  );
  return s;
};
