// She rings the bell and draws the curtain. Behind it the others wait, and her watch says seven.
// prettier-ignore
const { glow, rays, curtain, crowd, scatter, figure, star, spark, fill, line, cut, put, lin, oval, box, each, half, side, S, rimmed, rad, leaf, blossom, text } = require('../kit.js');
exports.title = '緋色の開演ベル';
exports.shade = '#2a0210';
const bell = (x, y) =>
  line(`M${x} -10L${x} ${y}`, '#ffcf6a', 9) +
  fill(oval(x, y + 180, 24, 26), '#a86420') +
  line(`M${x} ${y + 200}C${x + 14} ${y + 250} ${x - 8} ${y + 300} ${x + 4} ${y + 360}`, '#ffe2a0', 8) +
  cut(
    `M${x - 24} ${y}C${x - 66} ${y + 10} ${x - 60} ${y + 70} ${x - 74} ${y + 116}C${x - 82} ${y + 144} ${x - 108} ${y + 150} ${x - 112} ${y + 178}C${x - 60} ${y + 196} ${x + 60} ${y + 196} ${x + 112} ${y + 178}C${x + 108} ${y + 150} ${x + 82} ${y + 144} ${x + 74} ${y + 116}C${x + 60} ${y + 70} ${x + 66} ${y + 10} ${x + 24} ${y}Z`,
    lin(['#e8a032', ['#fff6c8', 1, 0.26], ['#ffc840', 1, 0.46], ['#c9781c', 1, 0.82], '#ffd77a'], 0),
    { h: 10 },
  ) +
  line(
    `M${x - 78} ${y + 126}C${x - 30} ${y + 140} ${x + 30} ${y + 140} ${x + 78} ${y + 126}M${x - 62} ${y + 52}C${x - 30} ${y + 62} ${x + 30} ${y + 62} ${x + 62} ${y + 52}`,
    '#a8621c',
    5,
    0.7,
  ) +
  fill(star(x + 2, y + 94, 20), '#fff6d0') +
  cut(oval(x, y - 4, 18, 16), '#ffd98a', { h: 4 });
const flowers = (x, y) =>
  line(`M${x} ${y - 300}L${x - 70} ${y}M${x} ${y - 300}L${x + 70} ${y}M${x} ${y - 300}L${x} ${y - 20}`, '#5a2a30', 10) +
  cut(oval(x, y - 400, 128), '#2f7a5a', { h: 9 }) +
  each(16, i => leaf(x, y - 400, 152, 20, i * 22.5, i % 2 ? '#3f9a6a' : '#2f7a5a', 2)) +
  each(12, i =>
    blossom(x + Math.cos(i * 0.5236) * 96, y - 400 + Math.sin(i * 0.5236) * 96, 30, ['#ffd0dc', '#ff8aa0', '#fff0c0'][i % 3], i * 20),
  ) +
  cut(oval(x, y - 400, 66), '#fffaf0', { h: 4 }) +
  text('祝', x, y - 378, 62, '#c41f30') +
  cut(box(x - 74, y - 262, 148, 62, 6), '#fffaf0', { h: 5 }) +
  text('初日', x, y - 216, 42, '#3a0c20', { space: 4 });
exports.draw = () => {
  let s = `<rect width="2100" height="1200" fill="${lin(['#ffb35c', ['#ff7a4a', 1, 0.5], '#8a1c34'])}"/>`;
  // The set behind the curtain: a paper sun.
  s +=
    rays(905, 440, 1300, 22, '#fff0b0', 0.32, 4) +
    glow(905, 430, 620, '#fff0c0', 0.95) +
    cut(oval(905, 430, 330), '#ffdf94', { h: 9 }) +
    cut(oval(905, 430, 276), '#fff4d2', { h: 9 });
  s += cut('M300 770C500 730 700 752 905 744C1110 752 1300 730 1500 770L1500 1210L300 1210Z', lin(['#e8643a', '#8a1c34']), { h: 8 });
  s +=
    crowd(
      [
        [588, 1080, 2.5, 1],
        [712, 1050, 2.1, 0],
        [1110, 1060, 2.2, 2],
        [1214, 1088, 2.6, 1],
      ],
      '#b02a38',
    ) +
    fill(oval(712, 838, 46, 10) + star(1110, 812, 20), '#b02a38') +
    line('M642 960L672 900M1160 980L1140 910', '#b02a38', 17);
  s += line('M460 -10L460 700M480 -10L480 640M1350 -10L1350 620', '#c9603a', 5, 0.7);
  // Curtains, the right one in her hand.
  const hem = '#ffcf6a';
  s +=
    curtain([-40, -40, -40], [700, 520, 470], -10, 1110, 9, '#c41f30', '#7a0c24', { hem, light: '#ff6a5a' }) +
    curtain([1130, 1316, 1250], [2140, 2140, 2140], -10, 1110, 11, '#c41f30', '#7a0c24', { hem, hemSide: 1, light: '#ff6a5a' });
  const scallop = (y, h, a, b) =>
    each(
      10,
      i =>
        cut(
          `M${i * 212 - 14} -10L${i * 212 + 212} -10L${i * 212 + 212} ${y}Q${i * 212 + 99} ${y + h} ${i * 212 - 14} ${y}Z`,
          i % 2 ? a : b,
          {
            h: 8,
          },
        ) +
        line(`M${i * 212 - 14} ${y}Q${i * 212 + 99} ${y + h} ${i * 212 + 212} ${y}`, '#ffd98a', 9) +
        fill(oval(i * 212 + 212, y + 22, 9, 24), '#ffc24a'),
    );
  s += scallop(96, 110, lin(['#8f1228', '#c8243a']), lin(['#a5172e', '#d8303e']));
  // Sound, in rings from the bell.
  s += [120, 180, 245, 315]
    .map((R, i) =>
      [-1, 1]
        .map(m =>
          line(
            S(
              Array.from({ length: 7 }, (_, j) => {
                const a = rad(90 + m * 74 + (j - 3) * 9);
                return [524 + Math.cos(a) * R, 262 + Math.sin(a) * R];
              }),
            ),
            '#ffe9a8',
            9 - i * 1.6,
            0.95 - i * 0.2,
          ),
        )
        .join(''),
    )
    .join('');
  s += bell(524, 128) + flowers(1600, 1100);
  const coat = { c: '#d02434', cuff: '#ffd27a', cuffLong: 16 },
    gold = '#ffcf6a';
  const epaulette = () =>
    side(
      g =>
        cut(half('M-140 22C-134 6 -112 4 -96 14L-92 36C-108 28 -126 32 -142 50Z', g), lin(['#fff0b0', gold]), { h: 4 }) +
        each(6, i => line(half(`M${-140 + i * 9} ${46 - i * 3.4}L${-146 + i * 9} ${70 - i * 3}`, g), gold, 5)),
    );
  const hat = put(
    cut('M-64 6C-30 18 30 18 64 6C74 14 60 30 0 30C-60 30 -74 14 -64 6Z', '#8f1228', { h: 4 }) +
      cut('M-42 12L-48 -74C-20 -64 20 -64 48 -74L42 12C20 22 -20 22 -42 12Z', lin(['#e0303e', '#8f1228'], 20), { h: 4 }) +
      fill('M-43 -8C-18 2 18 2 43 -8L42 12C20 22 -20 22 -42 12Z', gold) +
      fill(star(16, 4, 17), '#fff6d8') +
      cut('M30 -10C60 -60 90 -70 110 -52C96 -40 70 -20 40 6Z', '#fff2e0', { h: 3 }),
    -40,
    -158,
    1,
    -16,
  );
  s += rimmed(['#ffe2a0', 2, -3], () =>
    figure('akane', {
      at: [905, 440],
      roll: -5,
      lean: -5,
      head: { yaw: -0.28, mouth: 'laugh', brows: 'up', hat },
      wear: ['jacket', { c: '#d02434', lapel: '#7a0c24', tie: '#ffffff', trim: gold, buttons: gold }],
      cape: epaulette,
      scarf: () =>
        cut('M-26 -6C-50 10 -44 52 -22 60L0 40L22 60C44 52 50 10 26 -6Z', lin(['#ffffff', '#ffe0d0']), { h: 4 }) +
        fill(oval(0, 14, 11), '#ffd65c') +
        fill(oval(0, 14, 6), '#ff4a5a') +
        line('M58 236C40 300 -10 300 -40 262', gold, 4) +
        cut(oval(62, 244, 24), lin(['#fff4c8', gold]), { h: 3 }) +
        fill(oval(62, 244, 17), '#fffdf4') +
        line('M62 244L62 232M62 244L56 254', '#5a1020', 3),
      left: { to: [-276, 74], glove: '#fff4ea', hand: 'grip', turn: -2, sleeve: coat },
      right: { to: [298, 92], glove: '#fff4ea', hand: 'grip', turn: 24, sleeve: coat },
    }),
  );
  // Footlights and paper.
  s += each(9, i => {
    const x = 130 + i * 230;
    return (
      glow(x, 1060, 210, '#ffd07a', 0.6) +
      cut(
        `M${x - 46} 1120C${x - 50} 1070 ${x - 22} 1046 ${x} 1046C${x + 22} 1046 ${x + 50} 1070 ${x + 46} 1120Z`,
        lin(['#fff2c4', '#e09a3a']),
        {
          h: 5,
        },
      ) +
      line(`M${x} 1050L${x} 1116M${x - 18} 1056L${x - 26} 1116M${x + 18} 1056L${x + 26} 1116`, '#b06a24', 3, 0.6)
    );
  });
  s += fill(box(-10, 1112, 2120, 100), lin(['#5a0c20', '#2a0410']));
  return (
    s +
    scatter(
      34,
      [260, 150, 1580, 860],
      [
        [905, 430, 250, 280],
        [540, 230, 130, 130],
      ],
      (x, y, i) =>
        put(
          fill(i % 3 ? box(-11, -7, 22, 14, 2) : spark(0, 0, 16), ['#ffd65c', '#ffffff', '#ff8a7a', '#ffb0c0'][i % 4]),
          x,
          y,
          0.7 + (i % 4) * 0.22,
          i * 47,
        ),
      8,
    )
  );
};
