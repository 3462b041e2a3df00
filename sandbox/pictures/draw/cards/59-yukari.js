// Volume one, cup one. Whoever looks into the coffee finds a face.
const { firstDay, sparrow, table, steam, cut, fill, line, lin, radial, box, oval, each, put, text } = require('../kit.js');
exports.title = 'はじまりの一日';
exports.shade = '#2a1a3a';
exports.draw = () =>
  firstDay('yukari', {
    ground: ['#e8dcf0', '#fbf4ea'],
    sun:
      cut(oval(0, 0, 410), lin(['#ffffff', '#e4d8ee']), { h: 12 }) +
      line(oval(0, 0, 386), '#8a5ac8', 9, 0.7) +
      cut(oval(0, 0, 318), '#ffffff', { h: 9 }) +
      cut(oval(0, 0, 288), radial(['#7a4a34', ['#5a3226', 1, 0.8], '#3a1c18']), { h: 0 }) +
      line('M-250 -60C-240 -190 -120 -262 -20 -262', '#c89a74', 22, 0.8) +
      line('M250 60C240 190 120 262 20 262', '#c89a74', 22, 0.6) +
      fill(oval(-214, 60, 14) + oval(-190, 104, 9), '#c89a74', 0.8),
    roll: 6,
    head: { yaw: 0.2, pitch: -0.25, mouth: 'smile', gaze: [0.3, 0.6] },
    left: { to: [-96, 300], elbow: [-206, 322], hand: 'hhhh rest', turn: 8, flip: 1 },
    right: {
      to: [306, 140],
      elbow: [256, 300],
      hand: 'grip',
      upright: 1,
      turn: -14,
      flip: 0,
      holds: put(
        cut('M-54 -50L54 -50C54 20 30 46 0 46C-30 46 -54 20 -54 -50Z', '#7043bb', { h: 4 }) +
          line('M52 -36C92 -40 86 14 44 14', '#7043bb', 12) +
          steam(-10, -66, 70, '#a890c8') +
          steam(20, -70, 90, '#a890c8'),
        -92,
        -42,
        1.05,
      ),
    },
    front:
      table(1040, '#a87a5a', '#6a4434') +
      put(
        cut('M-260 20L-230 -76L-4 -60L0 36ZM260 20L230 -76L4 -60L0 36Z', '#fffdf4', { h: 7 }) +
          each(4, i =>
            line(`M-${216 + i * 8} ${-54 + i * 19}L-24 ${-38 + i * 19}M24 ${-38 + i * 19}L${216 + i * 8} ${-54 + i * 19}`, '#c8b8d8', 4),
          ),
        850,
        1044,
        1.05,
      ) +
      each(3, i =>
        put(
          cut(box(-40, -320, 80, 320, 6), ['#7043bb', '#e8a04a', '#4a8a9a'][i], { h: 7 }) +
            fill(box(-40, -286, 80, 10) + box(-40, -60, 80, 10), '#ffe9b0') +
            text('一二三'[i], 0, -150, 60, '#ffffff', { serif: 1 }) +
            text('巻', 0, -90, 48, '#ffffff', { serif: 1 }),
          1520 + i * 88,
          1044,
          1 - i * 0.08,
        ),
      ) +
      sparrow(1560, 664, 1.35, 1),
  });
