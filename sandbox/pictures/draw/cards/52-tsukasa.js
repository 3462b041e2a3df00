// The first coin of a large plan. He keeps a straight face; the pig doesn't.
const { rests, firstDay, sparrow, table, cut, fill, line, lin, box, oval, each, put, text, rad, f } = require('../kit.js');
exports.title = 'はじまりの一日';
exports.shade = '#2a2a4a';
exports.draw = () =>
  firstDay('tsukasa', {
    ground: ['#d8dcee', '#f6f4fa'],
    rays: '#c0bce0',
    sun:
      cut(oval(0, 0, 350), lin(['#eef0fa', '#a8acc8'], 50), { h: 10 }) +
      line(oval(0, 0, 322), '#8a8eb0', 5) +
      each(60, i =>
        line(
          `M${f(Math.cos(rad(i * 6)) * 334)} ${f(Math.sin(rad(i * 6)) * 334)}L${f(Math.cos(rad(i * 6)) * 346)} ${f(Math.sin(rad(i * 6)) * 346)}`,
          '#8a8eb0',
          4,
        ),
      ) +
      [...'夢貯金']
        .map((c, i) =>
          put(text(c, 0, 0, 66, '#7a7ea4'), Math.sin(rad(-44 + i * 44)) * 262, 6 - Math.cos(rad(-44 + i * 44)) * 262, 1, -44 + i * 44),
        )
        .join(''),
    roll: -3,
    head: { yaw: 0.6, pitch: -0.15, mouth: 'line', brows: 'firm', gaze: [0.5, 0.5] },
    left: rests.back(-1),
    right: {
      to: [224, 118],
      hand: 'hold',
      turn: -10,
      flip: 0,
      holds: cut(oval(50, -126, 36), lin(['#fff0a8', '#e8a83a']), { h: 3 }) + line(oval(50, -126, 27), '#c8862a', 3),
    },
    front:
      table(1030, '#c8c4de', '#8a88b0') +
      put(
        cut('M-120 70L-110 130L-70 130L-66 90M120 70L110 130L70 130L66 90', '#e8849a', { h: 4 }) +
          cut(oval(0, 10, 168, 116), lin(['#ffc4d0', '#f088a0']), { h: 8 }) +
          cut('M70 -86L118 -136L130 -64Z', '#f088a0', { h: 3 }) +
          fill(box(-50, -98, 84, 15, 7), '#7a2a4a') +
          cut(oval(150, 12, 36, 30), '#ffb0c0', { h: 3 }) +
          fill(oval(142, 12, 6, 9) + oval(162, 12, 6, 9), '#b04a6a') +
          line('M74 -22Q86 -36 98 -22', '#5a1a3a', 7) +
          fill(oval(70, 20, 16, 10), '#ff6a8a', 0.6) +
          line('M-166 0C-200 -10 -190 -44 -172 -34', '#f088a0', 9),
        1380,
        910,
        1.04,
      ) +
      put(
        cut(box(-110, -150, 220, 290, 8), '#5a5e8a', { h: 8 }) +
          fill(box(-110, -150, 34, 290), '#3a3e66') +
          cut(box(-50, -90, 130, 90, 6), '#ffffff', { h: 2 }) +
          text('No.1', 15, -30, 44, '#3a3e66') +
          text('帳簿', 15, 70, 46, '#e8eaff'),
        1700,
        880,
        1,
        6,
      ) +
      sparrow(455, 966, 1.45),
  });
