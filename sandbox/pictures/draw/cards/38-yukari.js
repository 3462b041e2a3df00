// Between two pages a summer has kept. The sparrow asks whether it was lost or left.
// prettier-ignore
const { place, figure, leaf, glow, fill, line, cut, put, lin, oval, box, star, spark, rimmed, text, blossom, scatter } = require('../kit.js');
exports.title = 'しおりの忘れもの';
exports.shade = '#2a1030';
exports.draw = () => {
  let s = place('river-evening', 1050, 560, 1.25, '#ffb07a', 0.18) + glow(1260, 330, 520, '#fff0b8', 0.85);
  const mark =
    glow(0, -130, 170, '#fff6c8', 0.9) +
    cut(box(-40, -260, 80, 230, 8), lin(['#fffdf0', '#ffe8c8']), { h: 5 }) +
    line('M0 -60C-6 -110 6 -160 0 -220', '#5a9a5a', 5) +
    [
      [-1, -100],
      [1, -126],
      [-1, -150],
      [1, -176],
    ]
      .map(([m, y]) => leaf(0, y, 34, 10, m * 52, '#6ab06a', 2))
      .join('') +
    blossom(0, -222, 20, '#a87af0') +
    line('M0 -258C10 -300 -20 -320 0 -350', '#7043bb', 6) +
    fill(oval(0, -262, 6), '#7043bb');
  const book = put(
    cut('M-86 -116L86 -116L90 118L-90 118Z', lin(['#7a4ad0', '#4a2490']), { h: 8 }) +
      fill(box(-64, -92, 128, 186, 4), '#ffd27a', 0.28) +
      fill(star(0, -20, 34), '#ffd27a') +
      fill(box(-92, 108, 182, 12), '#fff6e0'),
    50,
    -40,
    0.98,
    -6,
  );
  const coat = { c: '#e8dcf4', cuff: '#7043bb', cuffLong: 12, w: [74, 68, 56] };
  s += rimmed(['#fff0c0', 3, -3], () =>
    figure('yukari', {
      at: [905, 446],
      k: 1.38,
      roll: 4,
      lean: -4,
      turn: 0.15,
      head: { yaw: 0.55, pitch: 0.15, mouth: 'soft', eyes: 'open', gaze: [0.6, -0.2], light: ['#ffe0a0', 70, 20, 0.6] },
      wear: ['jacket', { c: '#e8dcf4', shirt: '#7043bb', lapel: '#c8b0e8', buttons: '#7043bb', below: '#5a3a9a' }],
      scarf: () =>
        cut('M-58 -26C-70 14 -36 44 4 44C44 44 72 14 58 -26C36 2 -36 2 -58 -26Z', lin(['#8a5ae0', '#5a30a8']), { h: 5 }) +
        cut('M-28 34L-62 200L-10 208L12 40Z', lin(['#8a5ae0', '#6a3ac0']), { h: 5 }) +
        line('M-58 176L-8 184', '#ffffff', 7),
      left: {
        to: [-48, 322],
        elbow: [-206, 376],
        hand: 'hhhh none',
        turn: -6,
        sleeve: coat,
        upright: 1,
        holds: book,
        last: 1,
      },
      right: { to: [284, 138], hand: 'hold', turn: -10, flip: 0, sleeve: coat, holds: put(mark, 46, -56, 0.84, 8) },
    }),
  );
  s +=
    put(
      cut('M-46 10C-46 -30 -6 -48 20 -36C28 -60 64 -60 66 -32L86 -26L66 -18C62 26 10 44 -16 28L-70 42Z', '#b8845a', {
        h: 5,
        inside: fill(oval(30, 14, 34, 22), '#fff2dc') + fill('M-60 36C-40 0 -10 -10 10 4C-10 24 -36 34 -60 36Z', '#7a4a34'),
      }) +
        fill(oval(48, -36, 5), '#2a1433') +
        line('M0 32L0 50M20 30L20 50', '#ff9a5a', 5),
      1480,
      742,
      1.2,
      0,
      1,
    ) + text('?', 1400, 690, 70, '#ffffff');
  return (
    s +
    scatter(
      30,
      [280, 180, 1540, 800],
      [
        [905, 440, 240, 270],
        [1290, 330, 150, 240],
      ],
      (x, y, i) =>
        i % 3
          ? leaf(x, y, 26 + (i % 4) * 6, 9, i * 53, ['#ff9a5a', '#ffc86a', '#e0705a'][i % 3], 2)
          : fill(spark(x, y, 12), '#fff6d0', 0.95),
    )
  );
};
