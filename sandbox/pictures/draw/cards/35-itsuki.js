// The fire tells its stories quietly. On its other side somebody large is listening, marshmallow in paw.
// prettier-ignore
const { sky, stars, figure, mane, ground, inLight, glow, fill, line, cut, put, lin, oval, box, each, half, side, rimmed, scatter, f } = require('../kit.js');
exports.title = '焚き火のそばで';
exports.shade = '#04100e';
exports.draw = () => {
  let s = sky(['#081430', ['#10304a', 1, 0.5], '#1c4a4a']) + stars(170, 620) + glow(1330, 900, 900, '#ff9a3c', 0.42);
  const fir = (x, y, h, c) =>
    cut(
      [0, 1, 2]
        .map(
          i =>
            `M${x} ${f(y - h + i * h * 0.2)}L${f(x + h * (0.16 + i * 0.06))} ${f(y - h * 0.52 + i * h * 0.24)}L${f(x - h * (0.16 + i * 0.06))} ${f(y - h * 0.52 + i * h * 0.24)}Z`,
        )
        .join(''),
      c,
      { h: 6 },
    );
  s +=
    each(13, i => fir(60 + i * 168, 800, 430 + ((i * 97) % 190), '#12343c')) +
    each(8, i => fir(-20 + i * 300, 880, 520 + ((i * 71) % 150), '#0c262e')) +
    ground(
      [
        [-20, 850],
        [600, 822],
        [1400, 832],
        [2120, 806],
      ],
      lin(['#1f4a3c', '#0c2420']),
      { h: 8 },
    );
  const bear =
    cut('M-130 250C-160 90 -90 10 0 10C90 10 160 90 130 250Z', '#5a3a34', { h: 8, inside: fill(oval(0, 170, 70, 90), '#a87a5a') }) +
    cut(oval(-70, -96, 30) + oval(70, -96, 30), '#5a3a34', { h: 4 }) +
    cut(oval(0, -40, 96, 84), '#6a443a', { h: 5, inside: fill(oval(0, -8, 46, 36), '#c89a74') }) +
    fill(oval(-34, -52, 7, 9) + oval(34, -52, 7, 9), '#1a0c10') +
    fill(oval(0, -22, 15, 11), '#1a0c10') +
    line('M-16 2Q0 14 16 2', '#1a0c10', 5) +
    fill(oval(-56, -26, 15, 10) + oval(56, -26, 15, 10), '#ff8a5a', 0.6) +
    line('M-100 150L-210 60', '#a8785a', 9) +
    cut(box(-244, 20, 50, 44, 14), '#fff6e4', { h: 3 }) +
    cut(oval(-100, 150, 34, 30), '#5a3a34', { h: 3 });
  s += rimmed(['#ffb46a', -4, -3], () => put(bear, 1650, 800, 1.02));
  const knit = { c: '#e8dcc0', cuff: '#c8b48a', cuffLong: 18, w: [76, 72, 58] };
  s += rimmed(['#ffc07a', 4, -2], () =>
    inLight('#ffc8a0', 0.35, () =>
      figure('itsuki', {
        at: [905, 440],
        k: 1.36,
        roll: 7,
        head: { yaw: 0.55, pitch: -0.2, mouth: 'soft', eyes: 'half', gaze: [0.5, 0.4], back: '', light: ['#ffb05a', 70, 60, 0.5] },
        under:
          mane(
            'itsuki',
            [
              [0, -60],
              [-50, 100],
              [-80, 260],
              [-120, 420],
            ],
            [190, 200, 170, 120],
            6,
          ) +
          mane(
            'itsuki',
            [
              [10, -60],
              [60, 100],
              [80, 260],
              [90, 420],
            ],
            [180, 190, 160, 110],
            5,
          ) +
          fill(box(-140, 240, 280, 420), '#b8a888'), // In the blanket's shade.
        wear: ['knit', { c: '#e8dcc0', neck: '#ffffff' }],
        cape: () =>
          side(g =>
            cut(
              half(
                g < 0
                  ? 'M-30 -24C-100 -10 -150 20 -176 70C-220 190 -230 320 -240 470L-120 490C-140 330 -128 160 -6 50Z'
                  : 'M-30 -24C-100 -10 -140 20 -160 70C-180 150 -182 230 -184 290L-190 470L-64 490C-64 330 -54 180 -6 50Z',
                g,
              ),
              lin(['#4a9a54', '#1f5a38']),
              {
                h: 8,
                inside: each(8, i => line(half(`M-260 ${60 + i * 60}L0 ${30 + i * 60}`, g), i % 2 ? '#e8dcc0' : '#e8a040', 9, 0.7)),
              },
            ),
          ),
        left: {
          to: [-86, 356],
          elbow: [-196, 400],
          hand: 'grip',
          turn: -50,
          sleeve: knit,
          upright: 1,
          holds: put(
            cut('M-44 -56L44 -56L40 46L-40 46Z', lin(['#ffffff', '#a8b8c8']), { h: 4 }) +
              line('M-42 -30C-80 -32 -76 24 -38 22', '#ffffff', 10) +
              line('M-12 -72C-22 -92 2 -102 -10 -124M14 -72C4 -92 28 -102 16 -124', '#ffffff', 5, 0.5),
            66,
            -30,
            0.9,
          ),
        },
        right: {
          to: [232, 292],
          elbow: [150, 400],
          hand: 'grip',
          turn: -16,
          flip: 0,
          sleeve: knit,
          holds: line('M0 20L0 -270', '#a8785a', 9) + cut(box(-25, -300, 50, 46, 14), lin(['#ffffff', '#e8a060']), { h: 3 }),
        },
      }),
    ),
  );
  const flame = (k, c) =>
    `M0 0C${-90 * k} 0 ${-110 * k} ${-70 * k} ${-80 * k} ${-130 * k}C${-60 * k} ${-100 * k} ${-40 * k} ${-110 * k} ${-44 * k} ${-150 * k}C${-46 * k} ${-200 * k} ${-10 * k} ${-230 * k} ${6 * k} ${-290 * k}C${30 * k} ${-220 * k} ${70 * k} ${-190 * k} ${60 * k} ${-130 * k}C${80 * k} ${-140 * k} ${86 * k} ${-160 * k} ${88 * k} ${-180 * k}C${124 * k} ${-100 * k} ${90 * k} 0 0 0Z`;
  s +=
    glow(1390, 900, 520, '#ffb04a', 0.6) +
    put(
      cut(flame(1.1), '#ff6a2c', { h: 5 }) +
        fill(flame(0.78), '#ffa83c') +
        fill(flame(0.46), '#fff0a8') +
        cut('M-150 0L130 34L124 66L-156 32ZM150 0L-130 34L-124 66L156 32Z', lin(['#8a5238', '#4a2c28']), { h: 6 }) +
        each(9, i => cut(oval(-170 + i * 43, 66 + (i % 2) * 8, 28, 19), '#6a7080', { h: 4 })),
      1390,
      960,
      1.1,
    );
  s += ground(
    [
      [-20, 1090],
      [700, 1074],
      [2120, 1090],
    ],
    '#0c2420',
    { h: 5 },
  );
  return (
    s +
    scatter(50, [1130, 300, 440, 500], [[905, 440, 230, 250]], (x, y, i) =>
      fill(oval(x, y, 3 + (i % 4)), i % 2 ? '#ffc86a' : '#ff8a3c', 0.95),
    )
  );
};
