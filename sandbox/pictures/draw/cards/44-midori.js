// Line one of notebook one. The tree behind him has kept its record for much longer.
const { firstDay, sparrow, table, cut, fill, line, lin, box, each, put, S, rad, text, leaf } = require('../kit.js');
exports.title = 'はじまりの一日';
exports.shade = '#2a4a34';
const ring = (R, w) =>
  S(
    Array.from({ length: 24 }, (_, i) => [
      Math.cos(rad(i * 15)) * (R + Math.sin(i * 2.1) * w),
      Math.sin(rad(i * 15)) * (R + Math.cos(i * 1.3) * w),
    ]),
    true,
  );
/// In front of him, below his hands; the face is at (905, 442).
const desk = () =>
  put(
    table(1000, '#d8b48a', '#a87a5a') +
      put(
        cut('M-300 30L-250 -90L-4 -70L0 50ZM300 30L250 -90L4 -70L0 50Z', '#fffdf2', { h: 7 }) +
          each(5, i =>
            line(`M-${236 + i * 10} ${-66 + i * 20}L-24 ${-48 + i * 20}M24 ${-48 + i * 20}L${236 + i * 10} ${-66 + i * 20}`, '#b8d0b0', 3),
          ) +
          line('M-224 -56C-200 -72 -190 -40 -170 -54C-150 -66 -140 -36 -116 -48', '#2a6a4a', 5),
        880,
        1010,
        1.1,
      ),
    -905 / 1.36,
    -442 / 1.36,
    1 / 1.36,
  );
exports.draw = () =>
  firstDay('midori', {
    ground: ['#dcecc8', '#f6f6dc'],
    rays: '#b4d49a',
    sun:
      cut(ring(346, 5), '#b0805a', { h: 8 }) +
      fill(ring(326, 5), '#f4dcb0') +
      each(9, i => line(ring(306 - i * 22, 4), '#d8ac7a', 4 + (i % 3) * 2, 0.8)),
    roll: 7,
    head: { yaw: 0.25, pitch: -0.3, mouth: 'soft', gaze: [0.2, 0.6] },
    between: desk(),
    left: {
      to: [-196, 300],
      elbow: [-236, 232],
      hand: 'hold',
      flip: 1,
      upright: 1,
      holds: line('M96 -42L86 62', '#e8663c', 13) + line('M86 62L84 84', '#ffd98a', 8),
    },
    right: { to: [196, 312], elbow: [236, 232], hand: 'hhhh rest', turn: 40 },
    front:
      put(
        cut('M-46 -70L46 -70L34 10L-34 10Z', lin(['#f0a878', '#c87850']), { h: 5 }) +
          line('M0 -70L0 -120', '#4a8a4a', 7) +
          leaf(0, -116, 60, 22, -48, '#7ac06a', 2) +
          leaf(0, -116, 60, 22, 48, '#5aa85a', 2),
        1330,
        1000,
        1.25,
      ) +
      // The oldest leaf of his collection.
      put(
        cut(box(-130, -160, 260, 320, 8), '#b0805a', { h: 9 }) +
          fill(box(-110, -140, 220, 280), '#fffdf2') +
          leaf(-6, 40, 156, 56, 12, '#8ac06a', 3) +
          line('M-12 40L-18 62', '#6a9a4a', 6) +
          text('一枚目', 0, 122, 32, '#4a6a4a'),
        1600,
        440,
        1.15,
        0,
      ) +
      sparrow(430, 944, 1.45),
  });
