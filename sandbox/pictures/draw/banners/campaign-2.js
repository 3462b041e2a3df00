// The projector is warm, the popcorn as well. Outside it may snow as it likes.
const { type, logo, figure, cut, fill, line, lin, box, oval, each, put, rimmed, scatter, snowflake, clip, P } = require('../kit.js');
exports.title = '冬の上映会キャンペーン';
exports.shade = '#0e0c34';
exports.draw = () => {
  const corn = (x, y, k) =>
    put(fill(oval(-9, 0, 11) + oval(8, -3, 11) + oval(0, -11, 11), '#fffbe8') + fill(oval(0, -2, 6), '#ffd98a'), x, y, k);
  return (
    `<rect width="900" height="360" fill="${lin(['#1a1650', '#3a2a7a'])}"/>` +
    fill(
      P([
        [890, 60],
        [30, 18],
        [30, 270],
        [890, 90],
      ]),
      lin(
        [
          ['#cfe4ff', 0.15],
          ['#ffffff', 0.65],
        ],
        0,
      ),
    ) +
    cut(box(20, 20, 450, 246, 8), '#f4f8ff', { h: 10 }) +
    fill(box(30, 30, 430, 226, 4), lin(['#8ac4ff', '#e0f0ff'])) +
    clip(
      box(30, 30, 430, 226),
      fill('M20 270L130 170L220 240L330 150L480 270Z', '#ffffff', 0.8) +
        scatter(30, [30, 30, 430, 226], [], (x, y, i) => (i % 4 ? fill(oval(x, y, 2 + (i % 3)), '#ffffff') : snowflake(x, y, 11))),
    ) +
    rimmed(
      ['#d8e8ff', 0, -3],
      () =>
        figure('sumire', {
          at: [800, 178],
          k: 0.8,
          roll: 6,
          head: { yaw: -0.35, mouth: 'smile', gaze: [-0.5, -0.1] },
          wear: [
            'knit',
            {
              c: '#c437bc',
              neck: '#ffd0f0',
              inside: each(6, i =>
                line(
                  `M-140 ${60 + i * 40}L-100 ${84 + i * 40}L-60 ${60 + i * 40}L-20 ${84 + i * 40}L20 ${60 + i * 40}L60 ${84 + i * 40}L100 ${60 + i * 40}L140 ${84 + i * 40}`,
                  '#ffd0f0',
                  6,
                  0.7,
                ),
              ),
            },
          ],
        }) +
        figure('sora', {
          at: [618, 180],
          k: 0.84,
          roll: -6,
          head: { yaw: -0.2, mouth: 'open', brows: 'up', gaze: [-0.5, 0] },
          wear: [
            'knit',
            { c: '#4a7ae0', neck: '#ffffff', inside: each(6, i => line(`M-140 ${80 + i * 44}L140 ${80 + i * 44}`, '#ffffff', 9, 0.6)) },
          ],
          right: {
            to: [76, 226],
            elbow: [200, 320],
            hand: 'round',
            turn: -20,
            flip: 1,
            handLast: 1,
            sleeve: { c: '#4a7ae0', cuff: '#ffffff' },
            upright: 1,
            holds: put(
              each(12, i => corn(-56 + ((i * 37) % 116), -70 - ((i * 13) % 30), 1.1)) +
                cut('M-66 -66L66 -66L50 90L-50 90Z', '#ffffff', {
                  h: 5,
                  inside: each(4, i => fill(`M${-66 + i * 36} -70L${-48 + i * 36} -70L${-40 + i * 27} 94L${-54 + i * 27} 94Z`, '#ff5a6a')),
                }),
              30,
              -30,
            ),
          },
        }),
    ) +
    fill(box(0, 322, 900, 40), '#1a0e3a') +
    each(10, i =>
      cut(`M${i * 96 - 20} 370C${i * 96 - 20} 306 ${i * 96 + 54} 306 ${i * 96 + 54} 370Z`, lin(['#c8344a', '#7a1a34']), { h: 4 }),
    ) +
    logo(type('dela', '冬の上映会', 246, 136, 76, { by: i => ({ k: i === 1 ? 0.8 : 1 }) }), ['#8ab8ff', ['#3a6af0', 1, 0.5], '#3a2ac0'], {
      dark: '#14104a',
      w: 7,
    }) +
    logo(type('dela', 'キャンペーン', 246, 212, 54), ['#ff9a6a', '#e02a5a'], { dark: '#14104a', w: 6 }) +
    [corn(520, 60, 1.1), corn(560, 26, 0.9), corn(700, 40, 1)].join('')
  );
};
