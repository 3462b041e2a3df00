// One ring, and the desk is open. The first guest needs no chair.
const { rests, firstDay, sparrow, table, cut, fill, line, lin, box, oval, put, text } = require('../kit.js');
exports.title = 'はじまりの一日';
exports.shade = '#1a2a5a';
exports.draw = () =>
  firstDay('aoi', {
    ground: ['#ffe6b8', '#fff8e6'],
    rays: '#ffcf7a',
    reach: 440,
    sun:
      cut(oval(0, -372, 42, 34), '#ffd98a', { h: 4 }) +
      cut(
        'M-400 560L-400 30C-400 -210 -210 -350 0 -350C210 -350 400 -210 400 30L400 560Z',
        lin(['#fff2c0', ['#f4c05a', 1, 0.4], '#c8883a'], 30),
        {
          h: 12,
        },
      ) +
      fill('M-330 40C-330 -130 -230 -250 -100 -290C-180 -220 -270 -110 -270 40Z', '#fffbe6', 0.8),
    roll: 7,
    head: { yaw: 0.5, pitch: -0.1, mouth: 'smile', eyes: 'wink' },
    left: rests.back(-1),
    right: { to: [246, 230], elbow: [276, 104], hand: 'uhhh rest', flip: 0 },
    front:
      table(1020, '#5a78c8', '#34488e') +
      put(
        cut('M-92 0C-92 -110 92 -110 92 0Z', lin(['#ffffff', ['#d8dcf0', 1, 0.5], '#8a94c0'], 30), { h: 6 }) +
          cut(box(-112, -6, 224, 28, 12), '#2a3470', { h: 5 }) +
          cut(oval(0, -90, 18, 15), '#ffd98a', { h: 2 }),
        1216,
        1006,
        1.1,
      ) +
      line('M1090 900L1050 870M1070 950L1020 944M1342 900L1376 876M1360 950L1402 943', '#5a78c8', 11) +
      put(
        cut(box(-130, -170, 260, 330, 20), '#3f60be', { h: 9 }) + text('1F', 0, 0, 150, '#ffffff') + text('受付', 0, 110, 74, '#ffe08a'),
        1640,
        440,
        1.05,
      ) +
      sparrow(1540, 956, 1.5, 1),
  });
