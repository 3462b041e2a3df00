// Goldfish are quick, stars are quicker. One has already jumped into her bowl by itself.
const {
  place,
  figure,
  mane,
  glow,
  cut,
  fill,
  line,
  lin,
  oval,
  put,
  rimmed,
  scatter,
  star,
  spark,
  lantern,
  tamoto,
  mix,
} = require('../kit.js');
exports.title = '金魚すくいの星';
exports.shade = '#2a0a3a';
const fish = (x, y, k, a, c = '#ff5a4a', m = 0) =>
  put(
    cut('M-40 0C-70 -40 -130 -50 -140 -20C-120 -10 -120 10 -140 20C-130 50 -70 40 -40 0Z', mix(c, '#ffffff', 0.4), { h: 2 }) +
      cut('M-56 0C-40 -44 40 -48 70 0C40 48 -40 44 -56 0Z', lin([mix(c, '#ffffff', 0.25), c]), { h: 4 }) +
      fill('M-20 -30C0 -64 26 -60 30 -30ZM-14 30C0 54 20 54 22 30Z', mix(c, '#ffffff', 0.35)) +
      fill(oval(44, -8, 8), '#ffffff') +
      fill(oval(46, -8, 5), '#2a1433'),
    x,
    y,
    k,
    a,
    m,
  );
exports.draw = () => {
  let s = place('street-night', 1050, 560, 1.2, '#ff9a6a', 0.14) + glow(905, 440, 620, '#ffe0a0', 0.85);
  s += [
    [330, 250, 74, '金'],
    [560, 200, 62, '魚'],
    [1250, 200, 62, 'す'],
    [1480, 250, 74, 'く'],
    [1700, 310, 82, 'い'],
  ]
    .map(([x, y, R, t]) => lantern(x, y, R, '#ff6a4a', t))
    .join('');
  const robe = {
      c: '#ffffff',
      upTo: 0.74,
      w: [70, 82, 100],
      cuff: '#ff8a3a',
      cuffLong: 12,
      under: tamoto('#ffffff', 120, fish(-6, 0, 0.42, 0)),
    },
    poi =
      line('M0 20L0 -70', '#ffb41f', 15) +
      line(oval(0, -136, 66, 60), '#ffb41f', 13) +
      fill(oval(0, -136, 60, 54), '#ffffff', 0.55) +
      glow(0, -140, 130, '#fff0a0', 0.9) +
      cut(star(0, -140, 52, 0.52), lin(['#fff6c0', '#ffb41f']), { h: 4 }) +
      line('M-20 -76L-26 -50M14 -70L18 -36M34 -86L44 -62', '#bff0ff', 8);
  s += rimmed(['#fff0c8', 0, -4], () =>
    figure('kohaku', {
      at: [905, 440],
      roll: 8,
      head: {
        yaw: 0.3,
        mouth: 'laugh',
        eyes: 'wide',
        brows: 'up',
        gaze: [0.5, -0.2],
        back: '',
        over: cut(oval(-82, -66, 25) + oval(-64, -98, 22), '#ff6a4a', { h: 3 }) + fill(oval(-84, -68, 8) + oval(-66, -100, 7), '#ffe08a'),
      },
      under:
        mane(
          'kohaku',
          [
            [-10, -60],
            [-60, 90],
            [-90, 220],
            [-150, 330],
          ],
          [180, 180, 150, 100],
          6,
        ) +
        mane(
          'kohaku',
          [
            [10, -60],
            [60, 90],
            [80, 230],
            [120, 350],
          ],
          [180, 180, 150, 100],
          6,
        ),
      wear: [
        'kimono',
        {
          c: '#ffffff',
          collar: '#ff8a3a',
          under: '#bff0ff',
          sash: '#ff5a4a',
          cord: '#ffe08a',
          pattern:
            fish(-76, 90, 0.44, -30) + fish(84, 60, 0.4, 200, '#ffb41f') + fish(-70, 330, 0.5, 20, '#ffb41f') + fish(76, 340, 0.46, 160),
        },
      ],
      left: {
        to: [-244, 190],
        elbow: [-232, 344],
        hand: 'hhhh none',
        turn: -10,
        flip: 0,
        sleeve: { ...robe, under: undefined },
        upright: 1,
        carries: put(
          cut(
            'M-84 -30L84 -30C80 40 40 60 0 60C-40 60 -80 40 -84 -30Z',
            lin([
              ['#e8fbff', 0.95],
              ['#8ad0f0', 0.95],
            ]),
            { h: 5 },
          ) +
            fish(8, 8, 0.44, -14) +
            fill(oval(0, -30, 84, 14), '#ffffff', 0.9) +
            fill(star(-42, 14, 17), '#ffd65c'),
          -26,
          -66,
          0.95,
        ),
      },
      right: { to: [246, 130], hand: 'grip', turn: 4, flip: 0, sleeve: robe, upright: 1, holds: put(poi, 4, -30, 1, 12) },
    }),
  );
  // The tub, full of fish and sky.
  s +=
    cut('M150 900C500 850 1310 850 1660 900L1610 1210L200 1210Z', lin(['#4aa8f0', '#1f5ac0']), { h: 14 }) +
    cut(oval(905, 908, 760, 82), '#ffffff', { h: 6 }) +
    fill(oval(905, 914, 726, 68), lin(['#3a4ad8', ['#5aa8f0', 1, 0.6], '#9ae8ff'])) +
    [
      [420, 900, 0.62, 8, '#ff5a4a', 0],
      [700, 942, 0.7, -6, '#ff8a3a', 1],
      [1120, 944, 0.74, 6, '#ff5a4a', 0],
      [1420, 900, 0.6, -4, '#2a2a4a', 1],
      [900, 884, 0.42, 0, '#ffb41f', 0],
    ]
      .map(a => fish(...a))
      .join('') +
    [
      [560, 890, 26],
      [820, 930, 20],
      [1010, 900, 24],
      [1290, 932, 30],
      [330, 920, 18],
      [1500, 916, 18],
    ]
      .map(([x, y, R]) => glow(x, y, R * 3, '#ffe08a', 0.8) + fill(star(x, y, R), '#ffe08a'))
      .join('') +
    line('M300 1010C600 980 1210 980 1510 1010', '#ffffff', 12, 0.6);
  return (
    s +
    scatter(
      26,
      [280, 330, 1480, 480],
      [
        [905, 440, 270, 290],
        [1250, 420, 120, 160],
      ],
      (x, y, i) => fill(spark(x, y, 8 + (i % 4) * 5), '#fff2c0', 0.9),
    )
  );
};
