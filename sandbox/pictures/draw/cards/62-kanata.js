// Usually he sees the last one off. Today he takes the first.
const { rests, firstDay, sparrow, cut, fill, line, lin, box, oval, put, text, glow } = require('../kit.js');
exports.title = 'はじまりの一日';
exports.shade = '#14204a';
exports.draw = () =>
  firstDay('kanata', {
    ground: ['#8a9ae0', ['#f4b8c8', 1, 0.55], '#ffe4b8'],
    back:
      // The train's front.
      cut('M380 1210L380 220C380 90 480 40 905 40C1330 40 1430 90 1430 220L1430 1210Z', lin(['#fffaf0', '#f0dcc8']), { h: 14 }) +
      fill(box(380, 700, 1050, 130), '#5e76bc') +
      fill(box(380, 838, 1050, 14), '#ffd98a') +
      fill(
        'M440 250C440 160 500 130 640 116L640 600L440 600ZM1370 250C1370 160 1310 130 1170 116L1170 600L1370 600Z',
        lin(['#4a62b0', '#9ab0ec']),
      ) +
      glow(500, 900, 170, '#fff0b0', 0.9) +
      glow(1310, 900, 170, '#fff0b0', 0.9) +
      cut(oval(500, 900, 52) + oval(1310, 900, 52), '#fffbe0', { h: 4 }),
    sun: cut(oval(0, 0, 356), '#ffd98a', { h: 10 }) + cut(oval(0, 0, 330), lin(['#ff9a6a', ['#ffd08a', 1, 0.6], '#fff0c8']), { h: 0 }),
    roll: -5,
    head: { yaw: 0.6, mouth: 'soft', eyes: 'half' },
    left: rests.back(-1),
    right: {
      to: [262, 236],
      elbow: [220, 350],
      hand: 'uuuu none',
      turn: -14,
      upright: 1,
      carries: put(
        cut(box(-76, -44, 152, 88, 5), '#ffe0c8', { h: 5 }) +
          text('始発', 0, -2, 38, '#3a2a5a') +
          text('片道', 0, 30, 24, '#a8604a') +
          fill(oval(76, 0, 11), '#f4b8c8'),
        32,
        -110,
        1.15,
        6,
      ),
    },
    front:
      cut(box(-20, 1050, 2140, 170), lin(['#c8c0d8', '#8a86b0']), { h: 10 }) +
      fill(box(-20, 1076, 2140, 22), '#ffd65c') +
      put(
        line('M0 -60L0 700', '#3a4a80', 18) +
          cut(box(-190, -150, 380, 170, 14), '#2a3a7a', { h: 9 }) +
          cut(oval(-110, -65, 56), '#ffffff', { h: 0 }) +
          text('1', -110, -34, 86, '#2a3a7a') +
          text('番線', 62, -40, 76, '#ffffff'),
        1690,
        500,
        0.82,
      ) +
      sparrow(1500, 994, 1.45, 1, cut(box(84, -66, 34, 20, 2), '#ffe0c8', { h: 1 })),
  });
