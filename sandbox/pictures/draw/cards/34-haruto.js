// Page twelve has a stain shaped like a star. He won't give the bread away; the mouse has an own copy of the script.
// prettier-ignore
const { mouse, place, figure, leg, who, glow, fill, line, cut, put, lin, oval, box, star, each, rimmed, text, scatter } = require('../kit.js');
exports.title = '台本と焼きそばパン';
exports.shade = '#3a1410';
exports.draw = () => {
  let s = place('wings-day', 1050, 620, 1.15, '#ffc070', 0.26) + glow(905, 420, 480, '#fff6d8', 0.9),
    k = who('haruto');
  const bread = put(
    cut('M-86 20C-100 -30 -50 -54 0 -54C50 -54 100 -30 86 20C60 44 -60 44 -86 20Z', lin(['#f4b868', '#b8682c']), { h: 5 }) +
      fill('M-66 -16C-30 -38 30 -38 66 -16C30 0 -30 0 -66 -16Z', '#7a3a1c') +
      each(8, i => line(`M${-58 + i * 15} -18C${-52 + i * 15} -34 ${-46 + i * 15} -4 ${-40 + i * 15} -20`, '#f0b050', 6)) +
      fill(oval(-10, -28, 8, 4) + oval(34, -24, 7, 4), '#e03a4a') +
      fill(oval(-84, -30, 25) + oval(-92, 2, 22), '#fff2d8', 0) +
      cut('M6 34L16 -62L34 -56L50 -62C74 -56 102 -34 97 10C90 34 50 42 6 34Z', lin(['#fffdf4', '#d8e4f4']), {
        h: 3,
        inside:
          line('M34 -56L24 34M62 -54C58 -20 56 10 58 36M84 -34C80 -14 80 8 82 26', '#a8b8d4', 3, 0.8) +
          fill(star(56, -12, 15), '#e04d21', 0.8),
      }),
    0,
    -62,
    0.9,
    -16,
  );
  const script = put(
    cut('M-104 -140L96 -140L104 130L-96 130Z', lin(['#ff8a4a', '#e04d21']), { h: 7 }) +
      fill(box(-74, -108, 148, 92, 4), '#fffaf0') +
      text('台本', 0, -46, 56, '#3a1c18') +
      text('第三稿', 0, 40, 32, '#ffe9c0') +
      fill(star(54, 92, 22), '#7a2a14', 0.55),
    0,
    -96,
    0.92,
    -8,
  );
  const tee = { c: '#ffffff', upTo: 0.27, w: [84, 80, 72], cuff: '#e04d21', cuffLong: 10 },
    jeans = { c: '#3a5a9a', w: [112, 98, 66], shoe: ['sneaker', '#e04d21'] };
  s +=
    cut(box(500, 860, 800, 360, 14), lin(['#c88a52', '#8a5238']), { h: 14 }) +
    each(3, i => line(`M500 ${930 + i * 70}L1300 ${930 + i * 70}`, '#6a3a2c', 5, 0.5)) +
    text('小道具', 1180, 1150, 64, '#6a3a2c');
  s += rimmed(['#ffffff', 0, -4], () =>
    figure('haruto', {
      at: [905, 440],
      k: 1.14,
      roll: -6,
      head: {
        yaw: 0.3,
        mouth: 'smile',
        eyes: 'happy',
        brows: 'up',
        full: 1,
      },
      hem: 356,
      wear: ['knit', { c: '#ffffff', neck: '#e04d21', inside: fill(star(0, 150, 56), '#e04d21') }],
      scarf: () => cut('M-92 276C-40 290 40 290 92 276L112 356L-112 356Z', '#3a5a9a', { h: 3 }),
      between:
        leg(k, [56, 466], [212, 480], [-40, 560], { ...jeans, turn: -80, flip: 1, shadeSide: -1 }) +
        leg(k, [-56, 466], [-212, 480], [70, 564], { ...jeans, turn: 80, shadeSide: 1 }),
      left: {
        to: [-224, 196],
        elbow: [-232, 352],
        hand: 'uuuu none',
        turn: -8,
        sleeve: tee,
        upright: 1,
        carries: put(script, -4, -36),
      },
      right: { to: [200, 150], hand: 'hhhh none', turn: -6, sleeve: tee, upright: 1, carries: put(bread, 6, 4) },
    }),
  );
  s += mouse(
    1256,
    862,
    1.15,
    '#b8b0c8',
    cut(box(-26, -52, 52, 40, 3), '#ff8a4a', { h: 2 }) +
      text('台本', 0, -26, 17, '#ffffff') +
      line('M38 -6C80 0 80 -40 110 -30', '#b8b0c8', 6),
  );
  return s + scatter(18, [300, 180, 1500, 620], [[905, 440, 250, 270]], (x, y, i) => fill(oval(x, y, 3 + (i % 4)), '#fffbe0', 0.9));
};
