// Rendered: one hundred per cent. Somebody has left a blanket and a note; the mugs have built a tower.
// prettier-ignore
const { place, figure, hand, bare, who, sleeve, glow, fill, line, cut, put, lin, box, mix, each, half, side, rimmed, text } = require('../kit.js');
exports.title = '徹夜明けの編集室';
exports.shade = '#1a1a44';
exports.draw = () => {
  const mug = (x, y, c, a = 0) =>
      put(
        cut('M-44 -70L44 -70L38 0L-38 0Z', lin([mix(c, '#ffffff', 0.4), c]), { h: 4 }) + line('M42 -56C74 -58 70 -14 38 -16', c, 10),
        x,
        y,
        1,
        a,
      ),
    k = who('sora');
  let s = place('office-day', 1000, 470, 1.3, '#ffb88a', 0.3) + glow(1250, 300, 560, '#fff0c0', 0.75);
  const wool = { fill: '#7aa4f0', shade: '#3a5ab0', line: '#3a5ab0' };
  s += rimmed(['#fff0c8', 3, -3], () =>
    figure('sora', {
      at: [905, 486],
      k: 1.42,
      roll: 26,
      neck: [-30, -34],
      lean: -4,
      head: { yaw: 0.1, pitch: -0.2, mouth: 'o', eyes: 'calm', brows: 'soft' },
      wear: ['knit', { c: '#7aa4f0', neck: '#ffffff' }],
      cape: () =>
        side(g =>
          cut(half('M-30 -20C-110 0 -170 40 -200 120C-230 220 -240 300 -240 400L0 400L0 30Z', g), lin(['#ffd06a', '#e8924a']), {
            h: 8,
            inside: each(6, i => line(half(`M-260 ${60 + i * 50}L0 ${40 + i * 50}`, g), '#ffffff', 7, 0.5)),
          }),
        ),
    }),
  );
  // Arms on the desk, his head on them.
  s += cut(box(-20, 700, 2140, 520), lin(['#d89a6a', '#8a5048']), { h: 14 }) + fill(box(-20, 700, 2140, 12), '#ffe0b0');
  s += rimmed(['#fff0c8', 0, -3], () =>
    put(
      put(hand(bare(k), 'hhhh rest'), 90, 178, 1.08, 96, 1) +
        sleeve([-200, 196], [-60, 212], [86, 180], wool, { w: [84, 88, 66], plain: 1, cap: 0.9 }) +
        put(hand(bare(k), 'hhhh rest'), -36, 213, 1.08, -94) +
        sleeve([240, 190], [110, 226], [-30, 214], wool, { w: [84, 88, 66], plain: 1, cap: 0.9 }),
      905,
      486,
      1.42,
    ),
  );
  s +=
    put(
      cut(box(-190, -250, 380, 240, 14), '#2a2a5a', { h: 9 }) +
        fill(box(-174, -234, 348, 208, 6), lin(['#3a5ad8', '#7a4ae0'])) +
        text('100%', 0, -124, 84, '#33ffcc') +
        fill(box(-120, -92, 240, 18, 9), '#33ffcc') +
        fill('M-40 -10L40 -10L60 30L-60 30Z', '#2a2a5a'),
      1510,
      730,
      1.02,
    ) +
    mug(500, 800, '#ff8a7a', -3) +
    mug(508, 728, '#7ad0c0', 4) +
    mug(498, 656, '#ffd06a', -6) +
    mug(506, 586, '#c8a0f0', 5);
  s +=
    put(
      cut(box(-96, -60, 192, 120, 5), '#fff2a8', { h: 5 }) +
        text('おつかれさま', 0, -8, 28, '#5a3a6a') +
        text('完璧です', 0, 32, 26, '#e0503c'),
      660,
      930,
      1.05,
      -6,
    ) +
    text('z', 1130, 330, 64, '#ffffff') +
    text('z', 1180, 270, 86, '#ffffff');
  return (
    s +
    put(
      cut(box(-170, -50, 340, 110, 12), '#f4f2ff', { h: 6 }) +
        each(36, i => fill(box(-156 + (i % 12) * 26.5, -38 + Math.floor(i / 12) * 30, 21, 22, 4), i % 7 === 3 ? '#33ffcc' : '#c8c4e8')),
      1330,
      950,
      1,
      3,
    )
  );
};
