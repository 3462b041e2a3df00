// So fast that autumn needs three colours for her.
const { fill, cut, put, oval, type, figure, leg, who, silhouette, again, rimmed, leaf, scatter } = require('../kit.js');
exports.title = 'オータム・ランナー';
exports.shade = '#7a1a1a';
exports.draw = () => {
  const k = who('kaede'),
    shorts = { c: '#3a2f8a', upTo: 0.3, w: [98, 66, 40], shoe: ['sneaker', '#ff4a5a'] };
  const run = o =>
    figure('kaede', {
      at: [0, 0],
      k: 0.62,
      roll: 6,
      lean: 10,
      head: { yaw: 0.6, mouth: 'grin', brows: 'firm' },
      hem: 356,
      under:
        leg(k, [-40, 470], [-170, 560], [-330, 480], { ...shorts, turn: 20 }) +
        leg(k, [-40, 470], [110, 520], [90, 700], { ...shorts, turn: -10 }),
      wear: ['knit', { c: '#ff8a23', neck: '#ffffff', low: 1, stripe: '' }],
      cape: () => fill('M-94 296C-40 314 40 314 94 296L108 356L-108 356Z', '#3a2f8a'),
      left: { to: [-220, 236], elbow: [-210, 60], hand: 'cccc in', sleeve: { c: '#ff8a23', upTo: 0.2 } },
      right: { to: [250, 90], elbow: [120, 270], hand: 'cccc in', sleeve: { c: '#ff8a23', upTo: 0.2 } },
      ...o,
    });
  const ghost = (c, x, y) => `<g color="${c}">${again('run', () => silhouette(() => run()), x, y)}</g>`;
  return (
    `<rect width="600" height="600" fill="#fff2dc"/>` +
    fill('M0 520C200 490 400 500 600 450L600 600L0 600Z', '#e8502e') +
    fill(oval(470, 150, 104), '#ffb02e') +
    ghost('#ffcf6a', 130, 214) +
    ghost('#ff9a3c', 216, 200) +
    ghost('#e8502e', 302, 186) +
    rimmed(['#fff6e0', 0, -3], () => put(run(), 392, 172)) +
    scatter(26, [0, 110, 600, 450], [[392, 200, 130, 160]], (x, y, i) =>
      leaf(x, y, 28 + (i % 3) * 12, 12 + (i % 3) * 4, i * 47, ['#e8502e', '#ffb02e', '#c83a3a', '#ff8a3c'][i % 4], 2),
    ) +
    fill(type('dela', 'オータム', 22, 86, 66, { anchor: 'start', tilt: 0.22 }), '#c83a2a') +
    cut(type('dela', 'ランナー', 578, 574, 74, { anchor: 'end', tilt: 0.22 }), '#fff2dc', { h: 7 })
  );
};
