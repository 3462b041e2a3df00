// Seen by an ant that looks the other way through her glass. The sugared violets are for them, too.
const { lin, sky, figure, glow, fill, line, cut, put, leaf, oval, box, each, rimmed, blossom, cloud } = require('../kit.js');
exports.title = '虫眼鏡の中の昼下がり';
exports.shade = '#1a3010';
exports.draw = () => {
  const ant = (x, y, k, m, load = '') =>
    put(
      load +
        fill(oval(-40, 0, 28, 20) + oval(0, -2, 15, 13) + oval(30, -8, 19, 17), '#4a2030') +
        line('M-4 8L-20 34M4 8L8 36M12 6L28 32M36 -22L50 -44M26 -24L30 -48', '#4a2030', 5) +
        fill(oval(36, -12, 5), '#ffffff') +
        fill(oval(37, -12, 2.5), '#1a0c18') +
        line('M24 0Q32 6 38 0', '#ffb0c0', 3),
      x,
      y,
      k,
      0,
      m,
    );
  let s = sky(['#8ad8f0', ['#e0f8e0', 1, 0.5], '#b8e890']) + cloud(320, 250, 1.3, '#ffffff', 4) + cloud(1640, 220, 1.6, '#ffffff', 4);
  s +=
    each(26, i =>
      leaf(-40 + i * 86, 1230, 620 + ((i * 137) % 360), 40, -16 + ((i * 53) % 32), ['#8ad860', '#5ab850', '#a8e878'][i % 3], 5),
    ) +
    [
      [330, 420, 70],
      [1600, 380, 84],
      [1850, 560, 60],
      [180, 620, 54],
    ]
      .map(([x, y, R], i) => line(`M${x} ${y}L${x + 20} 1210`, '#4a9a40', 13) + blossom(x, y, R, ['#c88af0', '#e0b0ff'][i % 2], i * 20))
      .join('');
  // The glass.
  const R = 452,
    X = 905,
    Y = 560;
  s +=
    put(
      cut(box(-34, 0, 68, 420, 30), lin(['#8a4a9a', '#c87ad8', '#6a2a7a'], 0), { h: 12 }) + fill(box(-40, -10, 80, 50, 10), '#ffd27a'),
      X + 330,
      Y + 330,
      1,
      -46,
    ) + cut(oval(X, Y, R + 34), lin(['#fff0b0', '#e0a83a', '#fff0b0'], 50), { h: 16 });
  const coat = { c: '#c437bc', w: [72, 66, 54], cuff: '#ffd27a', cuffLong: 10 };
  const candy = put(
    cut(
      'M-40 -50L40 -50L34 50L-34 50Z',
      lin([
        ['#ffffff', 0.85],
        ['#f0d8ff', 0.7],
      ]),
      { h: 4 },
    ) +
      each(8, i => blossom(-22 + (i % 4) * 15, 34 - Math.floor(i / 4) * 20, 12, '#c88aff', i * 40)) +
      cut(box(-44, -68, 88, 22, 6), '#8a3ab0', { h: 2 }),
    0,
    -70,
  );
  s +=
    cut(oval(X, Y, R), lin(['#e8faff', ['#fff6e0', 1, 0.6], '#ffe0c0']), {
      h: 0,
      inside:
        glow(X, 430, 420, '#ffffff', 0.9) +
        fill(oval(X - 380, 900, 320, 260) + oval(X + 360, 920, 300, 280), '#b8e8a0', 0.8) +
        rimmed(['#ffffff', 0, -4], () =>
          figure('sumire', {
            at: [905, 470],
            k: 1.56,
            roll: -7,
            head: { yaw: 0.15, pitch: -0.25, mouth: 'open', eyes: 'wide', brows: 'up', gaze: [0.1, 0.35] },
            wear: ['jacket', { c: '#c437bc', shirt: '#ffffff', lapel: '#7a1c78', tie: '#ffd27a', buttons: '#ffd27a' }],
            left: { to: [-168, 420], hand: 'hhhh rest', sleeve: coat },
            right: {
              to: [222, 156],
              elbow: [196, 312],
              hand: 'grip',
              turn: -6,
              sleeve: coat,
              upright: 1,
              holds: put(candy, 2, 14),
            },
          }),
        ) +
        fill('M470 420C520 270 640 170 780 140C660 230 560 340 530 480Z', '#ffffff', 0.5) +
        fill('M1240 880C1200 930 1150 965 1100 985C1160 940 1200 900 1220 860Z', '#ffffff', 0.6),
    }) + line(oval(X, Y, R + 17), '#ffffff', 4, 0.6);
  // The picnic.
  s +=
    ant(420, 1010, 1.5, 0, put(blossom(0, -44, 32, '#c88aff'), -10, 0)) +
    ant(270, 1040, 1.2, 0, blossom(0, -40, 26, '#e0b0ff')) +
    put(
      cut(oval(0, 0, 110, 22), '#fff6e0', { h: 5 }) +
        blossom(-40, -20, 30, '#c88aff') +
        blossom(20, -24, 34, '#e0b0ff', 20) +
        line('M70 -10L70 -90', '#fff6e0', 8) +
        cut('M-10 -90C10 -140 130 -140 150 -90Z', '#ff8aa8', { h: 4 }),
      1560,
      1010,
      1.1,
    ) +
    ant(1400, 1020, 1.4, 0) +
    ant(1740, 1010, 1.3, 1);
  return s;
};
