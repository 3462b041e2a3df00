// Gymnastics at half past six, stamp number one. The sparrow collects them as well.
const { firstDay, sparrow, table, cut, fill, line, oval, box, each, put, text, rad, f, S } = require('../kit.js');
exports.title = 'はじまりの一日';
exports.shade = '#1a4a3a';
// A teacher's praise: a spiral with petals.
const spiral = S(Array.from({ length: 30 }, (_, i) => [Math.cos(i * 0.52) * (150 + i * 4.6), Math.sin(i * 0.52) * (150 + i * 4.6)]));
exports.draw = () =>
  firstDay('wakaba', {
    ground: ['#d4f4fa', '#f8fff0'],
    rays: '#a8e0c0',
    reach: 446,
    sun:
      cut(oval(0, 0, 404), '#ffffff', { h: 9 }) +
      line(spiral, '#ff5a4a', 17) +
      line(
        each(10, i => {
          const p = (a, R) => `${f(Math.cos(rad(a)) * R)} ${f(Math.sin(rad(a)) * R)}`;
          return `M${p(i * 36, 296)}C${p(i * 36 - 4, 400)} ${p(i * 36 + 40, 400)} ${p(i * 36 + 36, 296)}`;
        }),
        '#ff5a4a',
        17,
      ),
    roll: -8,
    head: { yaw: 0.4, mouth: 'laugh', eyes: 'happy', brows: 'up' },
    left: { to: [-206, -74], hand: 'cccc in' },
    right: {
      to: [256, 236],
      elbow: [214, 372],
      hand: 'uuuu none',
      upright: 1,
      carries: put(
        cut(box(-120, -150, 240, 290, 10), '#fffdf0', { h: 7 }) +
          fill(box(-120, -150, 240, 56, 10), '#61c892') +
          text('たいそうカード', 0, -112, 30, '#ffffff') +
          each(12, i => line(box(-102 + (i % 4) * 53, -78 + Math.floor(i / 4) * 66, 44, 54, 6), '#b8d8c0', 4)) +
          line(oval(-80, -51, 17), '#ff6a5a', 5) +
          text('1', -80, -40, 30, '#ff6a5a'),
        18,
        -188,
        1,
        6,
      ),
    },
    front:
      table(1050, '#a8e0a0', '#6ab87a') +
      sparrow(
        1500,
        986,
        1.5,
        1,
        put(cut(box(-24, -28, 48, 56, 4), '#fffdf0', { h: 2 }) + fill(oval(-8, -10, 7), '#ff6a5a'), 84, -14, 0.9, 8),
      ) +
      each(7, i => line(`M${300 + i * 62} 1060l-12 -30M${300 + i * 62} 1060l10 -34`, '#5aa86a', 8)),
  });
