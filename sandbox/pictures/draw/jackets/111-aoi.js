// Steps one to eight, to be read with the feet.
const { lin, fill, line, cut, put, oval, type, figure, leg, who, silhouette, dashed, S, each } = require('../kit.js');
exports.title = '群青ステップ';
exports.shade = '#06103a';
exports.draw = () => {
  const k = who('aoi'),
    sole = c =>
      fill('M-15 30C-20 0 -22 -40 -6 -58C8 -70 24 -54 22 -26C20 0 14 10 14 30Z', c) +
      fill('M-14 38L14 38C16 58 10 66 0 66C-10 66 -16 58 -14 38Z', c);
  const way = [
    [96, 520, -20],
    [150, 430, 30],
    [250, 470, 70],
    [330, 390, 20],
    [286, 296, -40],
    [390, 236, 40],
    [486, 300, 110],
    [508, 180, 10],
  ];
  return (
    `<rect width="600" height="600" fill="${lin(['#1c3aa8', '#0e1c66'])}"/>` +
    each(7, i => line(`M${i * 100} 0L${i * 100} 600M0 ${i * 100}L600 ${i * 100}`, '#4a6ae0', 2, 0.5)) +
    `<g color="#5a8aff" opacity=".5">${silhouette(() => figure('aoi', { at: [204, 150], k: 0.74, roll: 8, lean: -6, head: { yaw: 0.4 }, hem: 320, under: leg(k, [20, 460], [60, 640], [30, 780], {}) + leg(k, [-20, 460], [-180, 560], [-330, 470], {}), wear: ['dress', { c: '#3f60be' }], cape: () => fill('M-84 300L-330 520L330 520L84 300Z', '#3f60be'), left: { to: [-240, -70], hand: 'uuuu rest' }, right: { to: [290, 60], hand: 'uuuu rest' } }))}</g>` +
    dashed(S(way.map(p => [p[0], p[1]])), '#8ab8ff', 5, '2 14') +
    way
      .map(
        ([x, y, a], i) =>
          put(sole(i % 2 ? '#ffffff' : '#ffd27a'), x, y, 0.82, a, i % 2) +
          cut(oval(x + 42, y - 34, 17), '#0e1c66', { h: 3 }) +
          fill(type('dela', String(i + 1), x + 42, y - 26, 21), '#ffffff'),
      )
      .join('') +
    fill(type('dela', '群青', 578, 566, 112, { anchor: 'end' }), '#ffffff') +
    fill(type('dela', 'ステップ', 30, 74, 58, { anchor: 'start', by: i => ({ y: -i * 7 + 12, a: -8 + i * 5 }) }), '#ffd27a')
  );
};
