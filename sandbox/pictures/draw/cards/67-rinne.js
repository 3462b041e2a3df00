// Round the moon and back. The horse has flown this way before: its hoof prints are stars.
// prettier-ignore
const { sky, stars, figure, glow, cut, fill, line, lin, radial, oval, each, put, star, scatter, spark, rimmed, mane, cloud, mix } = require('../kit.js');
exports.title = '夜空のメリーゴーランド';
exports.shade = '#0a0a3a';
const gold = lin(['#fff2b8', ['#ffc84a', 1, 0.5], '#c8782a'], 0);
/// A wooden horse that looks to the right; the saddle is at (0, 0).
const horse = (c, trim) =>
  line('M-150 30C-250 20 -270 120 -240 200', trim, 46) +
  line('M-150 30C-240 30 -250 120 -226 190', '#ffffff', 8, 0.5) +
  cut(
    'M-120 80C-170 130 -200 170 -170 250L-130 240C-140 190 -110 160 -60 130ZM110 70C170 90 230 90 240 150C246 190 220 220 200 240L170 210C190 190 190 170 170 164C140 154 90 150 60 130Z',
    mix(c, '#5a5ab0', 0.25),
    { h: 6 },
  ) +
  cut(
    'M-170 40C-170 -40 -90 -40 0 -30C60 -24 90 -60 110 -130C122 -190 170 -230 210 -226L222 -262L246 -220C290 -196 326 -150 330 -124C326 -100 300 -94 280 -104C256 -112 240 -116 226 -112C210 -60 200 40 130 96C60 140 -60 140 -120 110C-156 92 -170 70 -170 40Z',
    lin(['#ffffff', c]),
    { h: 10 },
  ) +
  cut(
    'M-90 90C-130 150 -120 210 -60 250L-36 216C-76 190 -70 160 -30 120ZM80 90C130 130 190 170 150 250L112 236C130 190 90 160 50 124Z',
    lin(['#ffffff', c]),
    { h: 6 },
  ) +
  cut(
    'M216 -226C160 -270 110 -220 100 -170C60 -160 70 -110 40 -90C20 -60 40 -30 70 -40C110 -60 110 -100 130 -120C130 -160 170 -190 216 -200Z',
    trim,
    { h: 4 },
  ) +
  fill(oval(256, -166, 8, 11), '#2a1a5a') +
  fill(oval(259, -170, 3), '#ffffff') +
  line('M300 -112Q312 -108 322 -114', '#8a6ab0', 4) +
  line('M204 -206C222 -180 228 -146 220 -112M130 -60C160 -30 170 0 160 40', '#ff5a9a', 11) +
  fill(star(150, 0, 24), '#ffd65c') +
  cut('M-100 -40C-40 -20 40 -20 80 -40C90 30 60 70 0 76C-60 70 -100 30 -100 -40Z', lin(['#ff7ab8', '#c83a9a']), { h: 5 }) +
  line('M-98 -20C-90 34 -50 62 0 66C50 62 80 30 80 -20', '#ffe08a', 8);
exports.draw = () => {
  let s = sky(['#0c0a46', ['#2c2a9a', 1, 0.4], ['#8a4ad0', 1, 0.75], '#ff9ad0']) + stars(180, 900);
  s +=
    glow(905, 430, 820, '#9ad8ff', 0.6) +
    cut(oval(905, 440, 372), radial([['#fffdf0'], ['#fff2c0', 1, 0.75], '#ffd98a']), { h: 12 }) +
    fill(oval(720, 300, 44) + oval(1130, 600, 56) + oval(1090, 260, 28), '#f4cc7a', 0.6);
  // Other horses, further round.
  s +=
    put(horse('#c8b8ff', '#8affea'), 380, 560, 0.44, -12) +
    put(horse('#ffc8dc', '#ffe08a'), 1500, 470, 0.4, 10, 0) +
    line('M380 100L380 470M1500 90L1500 462', '#ffe08a', 7);
  // The canopy.
  s +=
    each(
      15,
      i =>
        cut(
          `M${-60 + i * 150} -20L${90 + i * 150} -20L${90 + i * 150} 120Q${15 + i * 150} 196 ${-60 + i * 150} 120Z`,
          lin(i % 2 ? ['#ffffff', '#d8d0ff'] : ['#3ac0ff', '#1a7ad8']),
          { h: 7 },
        ) + fill(star(15 + i * 150, 92, 24), i % 2 ? '#ff7ab8' : '#ffe08a'),
    ) +
    each(29, i => glow(-60 + i * 75, 172 - (i % 2) * 40, 36, '#ffe08a', 0.8) + fill(oval(-60 + i * 75, 172 - (i % 2) * 40, 9), '#fffbe0'));
  s += cloud(300, 1100, 2.6, '#a88af0', 6) + cloud(1600, 1090, 2.8, '#b88af4', 6);
  s +=
    line('M1176 130L1176 1210', '#c8782a', 34) +
    line('M1176 130L1176 1210', gold, 26) +
    each(12, i => line(`M1164 ${170 + i * 90}L1188 ${210 + i * 90}`, '#fff6d0', 7));
  const coat = { c: '#16b4f4', cuff: '#ffffff', w: [76, 80, 70] };
  const rider = { at: [905, 440], roll: 8, lean: -5 };
  s += rimmed(['#e8fbff', 0, -4], () =>
    figure('rinne', {
      ...rider,
      head: { yaw: 0.5, pitch: 0.15, mouth: 'laugh', eyes: 'open', brows: 'up', back: '' },
      under:
        mane(
          'rinne',
          [
            [0, -70],
            [-110, 0],
            [-210, 80],
            [-340, 90],
            [-460, 20],
          ],
          [170, 170, 150, 130, 100],
          7,
        ) +
        mane(
          'rinne',
          [
            [-10, -50],
            [-90, 90],
            [-170, 200],
            [-290, 250],
            [-400, 220],
          ],
          [160, 160, 140, 120, 90],
          6,
        ),
      hem: 320,
      wear: [
        'dress',
        {
          c: '#16b4f4',
          trim: '#ffe08a',
          strap: '#ffffff',
          pattern: each(10, i => fill(star(-100 + ((i * 71) % 210), 120 + i * 26, 13), '#ffffff', 0.9)),
        },
      ],
      left: { to: [-256, 20], hand: 'uuuu out', turn: -6, sleeve: { ...coat, upTo: 0.3, cuff: '#ffe08a' } },
      right: {
        to: [202, 44],
        elbow: [186, 220],
        hand: 'round',
        turn: 4,
        flip: 0,
        sleeve: { ...coat, upTo: 0.3, cuff: '#ffe08a' },
        handLast: 1,
      },
    }),
  );
  s += rimmed(['#ffffff', 0, -4], () => put(horse('#dcd0ff', '#ffb0dc'), 900, 900, 1.36, -5));
  return (
    s +
    scatter(
      44,
      [250, 200, 1600, 860],
      [
        [905, 430, 300, 280],
        [905, 680, 260, 240],
        [960, 920, 460, 240],
      ],
      (x, y, i) => fill(i % 3 ? spark(x, y, 8 + (i % 5) * 5) : star(x, y, 15), ['#ffffff', '#ffe08a', '#bff4ff'][i % 3], 0.95),
    )
  );
};
