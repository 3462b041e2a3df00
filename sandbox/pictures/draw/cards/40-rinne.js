// She said: meet me at the door. Which of her, she didn't say.
const { place, figure, mane, glow, fill, line, cut, lin, box, spark, mix, rimmed, text, scatter } = require('../kit.js');
exports.title = '回転扉で待ち合わせ';
exports.shade = '#06204a';
exports.draw = () => {
  let s = place('foyer-day', 1050, 560, 1.15, '#7ad8ff', 0.4) + glow(905, 430, 600, '#ffffff', 0.7);
  const coat = (c, o = {}) => ({ c, cuff: '#ffffff', cuffLong: 14, w: [72, 66, 54], ...o });
  const rinne = (at, k, c, head, o) =>
    figure('rinne', {
      at,
      k,
      head: { back: '', ...head },
      under:
        mane(
          'rinne',
          [
            [0, -60],
            [-50, 100],
            [-70, 260],
            [-110, 420],
          ],
          [190, 200, 170, 120],
          6,
        ) +
        mane(
          'rinne',
          [
            [10, -60],
            [60, 100],
            [70, 260],
            [110, 420],
          ],
          [190, 200, 170, 120],
          6,
        ),
      wear: [
        'jacket',
        { c, shirt: '#ffffff', lapel: mix(c, '#0a2a6a', 0.5), tie: '#ffe08a', buttons: '#ffe08a', below: mix(c, '#0a2a6a', 0.6) },
      ],
      ...o,
    });
  // The door: a round cage of brass and glass, three wings.
  s +=
    cut('M330 180C620 110 1190 110 1480 180L1480 240C1190 170 620 170 330 240Z', lin(['#ffe6a0', '#c8923a']), { h: 10 }) +
    fill(
      'M330 240C620 170 1190 170 1480 240L1480 1060C1190 1130 620 1130 330 1060Z',
      lin([
        ['#dff6ff', 0.75],
        ['#8ad0f4', 0.5],
      ]),
    );
  s +=
    `<g opacity=".62">${rinne([520, 480], 1.02, '#ff8ac8', { yaw: 0.7, mouth: 'o', eyes: 'wide', brows: 'up', gaze: [0.5, 0] }, { roll: 6, right: { to: [180, 60], hand: 'uuuu out', sleeve: coat('#ff8ac8') } })}</g>` +
    `<g opacity=".62">${rinne([1300, 480], 1.02, '#ffb84a', { yaw: -0.7, mouth: 'grin', eyes: 'happy' }, { roll: -6, left: { to: [-180, 120], hand: 'uucc in', sleeve: coat('#ffb84a') } })}</g>`;
  s +=
    fill('M345 230L640 190L640 1110L345 1070Z', '#ffffff', 0.16) +
    fill('M1465 230L1170 190L1170 1110L1465 1070Z', '#ffffff', 0.16) +
    fill('M380 260L470 246L400 900L366 900ZM1350 250L1400 258L1330 960L1290 960Z', '#ffffff', 0.3);
  s += [
    [338, 30, 216, 1064],
    [652, 22, 180, 1112],
    [1136, 22, 180, 1112],
    [1442, 30, 216, 1064],
  ]
    .map(([x, w, a, b]) => cut(box(x, a, w, b - a, 6), lin(['#fff0b8', '#c8923a', '#ffe6a0'], 0), { h: 7 }))
    .join('');
  s += rimmed(['#ffffff', 0, -4], () =>
    rinne(
      [905, 440],
      1.34,
      '#16b4f4',
      { yaw: -0.1, mouth: 'laugh', eyes: 'wink', brows: 'up' },
      {
        roll: -8,
        lean: 5,
        left: { to: [-258, 262], elbow: [-206, 384], hand: 'uuuu out', turn: 10, size: 1.1, sleeve: coat('#16b4f4') },
        right: {
          to: [196, 236],
          elbow: [216, 384],
          hand: 'grip',
          sleeve: coat('#16b4f4'),
          upright: 1,
          holds: cut(box(-13, -150, 26, 210, 13), lin(['#fff0b8', '#c8923a'], 0), { h: 5 }),
        },
      },
    ),
  );
  s += cut('M330 1050C620 1120 1190 1120 1480 1050L1480 1100C1190 1170 620 1170 330 1100Z', lin(['#ffe6a0', '#a8742c']), { h: 8 });
  s +=
    line('M690 1010C820 1056 1010 1056 1120 1010', '#33ffcc', 14) +
    fill('M1104 986L1152 998L1120 1036Z', '#33ffcc') +
    cut(box(780, 126, 250, 60, 12), '#0a2a6a', { h: 6 }) +
    text('もう一回！', 905, 170, 40, '#ffe08a');
  return (
    s +
    scatter(
      24,
      [300, 260, 1300, 700],
      [
        [905, 440, 250, 280],
        [520, 480, 160, 180],
        [1300, 480, 160, 180],
        [1180, 720, 90, 110],
        [560, 720, 90, 120],
      ],
      (x, y, i) => fill(spark(x, y, 9 + (i % 4) * 5), '#ffffff', 0.95),
    )
  );
};
