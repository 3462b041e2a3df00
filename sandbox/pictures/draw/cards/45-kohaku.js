// The sun comes with butter and honey. Her badge says that she's new; the sparrow's says so too.
const { firstDay, openHair, sparrow, table, cut, fill, line, lin, box, oval, each, put, text } = require('../kit.js');
exports.title = 'はじまりの一日';
exports.shade = '#7a3a1a';
const badge = k => cut(box(-52 * k, -20 * k, 104 * k, 40 * k, 7 * k), '#ffffff', { h: 3 }) + text('新人', 0, 13 * k, 32 * k, '#e0503c');
exports.draw = () =>
  firstDay('kohaku', {
    ground: ['#bfe6f4', '#eef8f0'],
    rays: '#ffe08a',
    sun:
      cut(oval(0, 0, 350), '#d88a3c', { h: 10 }) +
      cut(oval(0, -4, 336), lin(['#f8c06a', '#e89a44']), { h: 0 }) +
      fill(
        'M-250 -190C-130 -290 150 -290 260 -180C330 -90 300 60 320 150C326 200 290 210 284 160C276 100 250 130 246 200C240 260 204 250 206 200C200 130 -200 140 -230 180C-240 260 -276 250 -274 190C-300 60 -310 -110 -250 -190Z',
        '#ffb41f',
      ) +
      fill('M-230 -170C-120 -262 40 -270 120 -250C20 -240 -130 -220 -214 -130Z', '#ffe9a0', 0.9) +
      put(cut(box(-60, -34, 120, 68, 12), '#fff6c8', { h: 4 }), 150, -222, 1, 14),
    roll: -8,
    under: openHair('kohaku'),
    head: { back: '', yaw: -0.2, mouth: 'laugh', eyes: 'happy', brows: 'up' },
    cape: () => put(badge(0.86), 66, 158),
    left: {
      to: [-178, 122],
      hand: 'grip',
      upright: 1,
      turn: -34,
      holds:
        line('M0 60L0 -150', '#e8ecf4', 13) +
        line('M-26 -230L-26 -180Q-26 -150 0 -150Q26 -150 26 -180L26 -230M0 -230L0 -150', '#e8ecf4', 9),
    },
    right: {
      to: [182, 114],
      hand: 'grip',
      upright: 1,
      turn: 34,
      holds:
        line('M0 60L0 -130', '#c88a52', 14) +
        cut(oval(0, -172, 34, 46), '#e0a860', { h: 4 }) +
        each(4, i => line(`M-30 ${-196 + i * 16}Q0 ${-184 + i * 16} 30 ${-196 + i * 16}`, '#a86a3a', 5)) +
        line('M6 -126C6 -96 8 -90 6 -70', '#ffb41f', 11),
    },
    front:
      table(1010, '#fff2d8', '#f0cc9a') +
      put(
        line('M-100 -170L0 -230L100 -170', '#a86a3a', 6) +
          cut(box(-150, -170, 300, 330, 12), '#c88a52', { h: 9 }) +
          fill(box(-130, -150, 260, 290, 6), '#3a5a52') +
          text('本日の', 0, -84, 44, '#fff6d8') +
          text('一枚目', 0, -14, 64, '#ffe08a') +
          [0, 1, 2].map(i => cut(oval(0, 104 - i * 22, 70, 17), ['#f0b060', '#ffd08a', '#f0b060'][i], { h: 2 })).join('') +
          cut(box(-16, 40, 32, 14, 4), '#fff6c8', { h: 1 }),
        1610,
        450,
        1.1,
        2,
      ) +
      sparrow(1390, 950, 1.5, 1, put(badge(0.36), 12, 6, 1, 0, 1)),
  });
