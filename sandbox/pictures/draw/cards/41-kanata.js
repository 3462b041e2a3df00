// Follow the lantern. The cats do, and so does the moon.
// prettier-ignore
const { dashed, place, figure, mane, glow, fill, line, cut, put, lin, oval, star, half, side, rimmed, cat, inLight, scatter, P } = require('../kit.js');
exports.title = '夜道の案内人';
exports.shade = '#050a28';
exports.draw = () => {
  let s =
    place('street-night', 1050, 560, 1.25, '#1a2060', 0.3) +
    fill(
      P([
        [860, 760],
        [1000, 760],
        [1700, 1210],
        [420, 1210],
      ]),
      '#ffd98a',
      0.16,
    ) +
    glow(1300, 760, 460, '#ffc86a', 0.6);
  const lantern =
    glow(0, 90, 260, '#ffd98a', 0.95) +
    line('M-20 30L-26 -6L26 -6L20 30', '#ffe0a0', 7) +
    cut('M-22 26L22 26L56 56L-56 56Z', lin(['#ffe6a0', '#b07a2a']), { h: 5 }) +
    cut('M-48 56L48 56L56 166L-56 166Z', '#fff6d0', { h: 0 }) +
    cut('M0 84C26 112 26 140 0 150C-26 140 -26 112 0 84Z', lin(['#ffb02e', '#ff7a2c']), { h: 0 }) +
    line('M-48 56L-56 166M48 56L56 166M-16 56L-18 166M16 56L18 166', '#b07a2a', 6) +
    cut('M-64 166L64 166L54 186L-54 186Z', lin(['#ffe6a0', '#b07a2a']), { h: 4 });
  const map = put(
    cut('M-130 -80L-44 -60L44 -84L130 -62L130 76L44 54L-44 78L-130 58Z', '#fff2d4', { h: 6 }) +
      fill('M-44 -60L44 -84L44 54L-44 78Z', '#e8d0a8') +
      dashed('M-104 34C-70 -10 -30 30 0 -10C30 -50 70 10 104 -36', '#e04a4a', 6, '12 10') +
      fill(star(104, -40, 17), '#e04a4a'),
    0,
    0,
  );
  const navy = '#4a62a8',
    coat = { c: navy, cuff: '#e8ecff', cuffLong: 12, w: [76, 70, 58] };
  s += rimmed(['#ffd08a', 4, -2], () =>
    inLight('#b8c4ff', 0.3, () =>
      figure('kanata', {
        at: [905, 440],
        k: 1.36,
        roll: -6,
        lean: 4,
        turn: -0.4,
        head: { yaw: -0.72, pitch: 0.05, mouth: 'soft', eyes: 'open', gaze: [0.7, 0], back: '', light: ['#ffd08a', 60, 40, 0.5] },
        under:
          mane(
            'kanata',
            [
              [0, -60],
              [-60, 80],
              [-120, 190],
              [-250, 230],
              [-360, 170],
            ],
            [190, 190, 160, 130, 100],
            6,
          ) +
          mane(
            'kanata',
            [
              [10, -60],
              [50, 100],
              [60, 240],
              [80, 380],
            ],
            [180, 180, 160, 120],
            5,
          ),
        wear: ['jacket', { c: navy, shirt: '#e8ecff', lapel: '#2a3a78', collar: 'stand', buttons: '#ffe08a' }],
        cape: () =>
          side(
            g =>
              cut(
                half('M-34 -24C-84 -8 -132 14 -150 56C-176 130 -186 200 -190 270C-140 290 -80 280 -30 250C-28 150 -18 80 0 30Z', g),
                lin(['#5a74c0', '#34468a'], 100),
                { h: 8 },
              ) + line(half('M0 30C-18 80 -28 150 -30 250C-80 280 -140 290 -190 270', g), '#ffe08a', 5),
          ),
        left: {
          to: [-246, 318],
          elbow: [-150, 372],
          hand: 'hhhh none',
          turn: 40,
          sleeve: coat,
          upright: 1,
          carries: put(map, -64, -78, 0.96, -8),
        },
        right: {
          to: [270, 190],
          elbow: [196, 306],
          hand: 'grip',
          turn: 52,
          sleeve: coat,
          upright: 1,
          holds: put(lantern, 50, 6, 0.9),
        },
      }),
    ),
  );
  return (
    s +
    cat(1480, 1030, 1.15, '#3a3a6a') +
    cat(1600, 1010, 0.95, '#8a8ab8') +
    cat(1700, 996, 0.78, '#c8a070', { eyes: 'shut' }) +
    [
      [1480, 930, 1],
      [1600, 926, 0.8],
      [1700, 926, 0.66],
    ]
      .map(([x, y, k]) => glow(x + 66 * k, y + 66, 60 * k, '#ffd98a', 0.9) + fill(oval(x + 66 * k, y + 66, 9 * k, 12 * k), '#fff6d0'))
      .join('') +
    scatter(30, [280, 180, 1540, 800], [[905, 440, 250, 270]], (x, y, i) =>
      fill(oval(x, y, 3 + (i % 4)), i % 2 ? '#ffe9b0' : '#c8d4ff', 0.8),
    )
  );
};
