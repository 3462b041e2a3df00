// Rain all day, and he draws it. The frog under his umbrella is in the picture too.
const { place, figure, glow, fill, line, cut, put, lin, oval, each, rimmed, r, rs, f } = require('../kit.js');
exports.title = '雨の日のスケッチ';
exports.shade = '#04182a';
exports.draw = () => {
  const rain = (n, s, w, o) => {
    rs(s);
    return each(n, () => {
      const x = r(2100),
        y = r(1200),
        l = r(40, 110);
      return line(`M${f(x)} ${f(y)}L${f(x - l * 0.14)} ${f(y + l)}`, '#e8f6ff', w, (f(r(3, 9)) / 10) * o);
    });
  };
  let s = place('park-day', 900, 560, 1.25, '#2f6a80', 0.55) + rain(80, 3, 3, 0.7);
  const brolly =
    line('M0 320L0 -330', '#f0e0c0', 12) +
    cut(
      'M-430 -190C-400 -400 -190 -470 0 -470C190 -470 400 -400 430 -190C370 -240 290 -240 240 -190C180 -240 70 -240 0 -190C-70 -240 -180 -240 -240 -190C-290 -240 -370 -240 -430 -190Z',
      lin([
        ['#ffffff', 0.78],
        ['#bfe8d8', 0.6],
      ]),
      { h: 6 },
    ) +
    line('M0 -470C-190 -420 -230 -300 -240 -190M0 -470C190 -420 230 -300 240 -190M0 -470L0 -190', '#ffffff', 5, 0.9) +
    line(
      'M-430 -190C-370 -240 -290 -240 -240 -190C-180 -240 -70 -240 0 -190C70 -240 180 -240 240 -190C290 -240 370 -240 430 -190',
      '#7da852',
      12,
    ) +
    line('M0 -470L0 -500', '#7da852', 12);
  const frog = put(
    cut('M-40 0C-50 -40 -30 -60 0 -60C30 -60 50 -40 40 0Z', '#6ad060', { h: 3 }) +
      fill(oval(-20, -62, 15) + oval(20, -62, 15), '#6ad060') +
      fill(oval(-20, -64, 9) + oval(20, -64, 9), '#ffffff') +
      fill(oval(-19, -63, 5) + oval(21, -63, 5), '#1a2a2a') +
      line('M-18 -34Q0 -24 18 -34', '#1f5a2a', 4),
    0,
    0,
  );
  const pad =
    cut('M-130 -80L110 -104L136 70L-104 96Z', '#fffdf2', { h: 7 }) +
    line('M-124 -50L112 -74', '#c8683e', 7) +
    put(frog, 10, 52, 0.8, -6) +
    line('M-70 60C-40 50 60 44 100 36M-60 -30L-66 -4M-20 -34L-26 -8M70 -42L64 -16', '#7a9ab0', 4);
  const coat = { c: '#e8c84a', cuff: '#fff2c0', w: [78, 72, 58] };
  s += rimmed(['#f0fff0', 0, -4], () =>
    figure('midori', {
      at: [905, 448],
      k: 1.32,
      roll: -5,
      head: { yaw: -0.3, pitch: -0.1, mouth: 'smile', gaze: [-0.3, 0.3] },
      under: put(brolly, 120, 120, 1, 6),
      between: put(line('M0 0L0 320', '#f0e0c0', 12), 120, 120, 1, 6), // Held in the crook of his arm.
      wear: ['jacket', { c: '#e8c84a', lapel: '#d8a830', shirt: '#8fc85a', buttons: '#ffffff', collar: 'stand' }],
      left: {
        to: [-150, 330],
        elbow: [-226, 300],
        hand: 'hhhh none',
        turn: -20,
        flip: 1,
        sleeve: coat,
        upright: 1,
        carries: put(pad, 128, -20),
      },
      right: {
        to: [108, 262],
        elbow: [216, 330],
        hand: 'hold',
        turn: -26,
        flip: 0,
        sleeve: coat,
        upright: 1,
        holds: line('M-70 -96L-122 -30', '#ff8a5a', 12) + line('M-118 -34L-128 -21', '#3a2a2a', 7),
        last: 1,
      },
    }),
  );
  return (
    s +
    put(frog, 1290, 1010, 1.5) +
    glow(1290, 1010, 90, '#d8ffd0', 0.4) +
    rain(50, 8, 5, 0.6) +
    each(9, i => line(oval(300 + i * 190, 1060 + (i % 3) * 34, 40, 9), '#e8f6ff', 4, 0.55))
  );
};
