// A letter with three endings. The asters know which one was sent.
const { lin, fill, line, cut, put, box, oval, type, head, who, clip, each, again, leaf } = require('../kit.js');
exports.title = '紫苑の手紙';
exports.shade = '#3a1a5a';
const aster = (x, y, R, a = 0) =>
  again(
    'aster',
    () =>
      each(
        18,
        i =>
          `<path d="M0 -20C-11 -50 -9 -92 0 -100C9 -92 11 -50 0 -20Z" transform="rotate(${i * 20})" fill="${i % 2 ? '#b88af0' : '#d0b0ff'}"/>`,
      ) +
      fill(oval(0, 0, 27), '#ffc83c') +
      fill(oval(0, 0, 15), '#f09a2c'),
    x,
    y,
    R / 100,
    a,
  );
exports.draw = () => {
  const h = head(who('shion'), { yaw: 0.12, mouth: 'soft', gaze: [0, 0.5], eyes: 'open' });
  return (
    `<rect width="600" height="600" fill="${lin(['#efe2fb', '#c8a8ec'])}"/>` +
    cut('M70 250L300 60L530 250Z', '#a878d8', { h: 8 }) +
    cut(box(70, 246, 460, 300, 8), '#8a5ac0', { h: 10 }) +
    cut(box(104, 96, 392, 360, 6), '#fffdf6', { h: 7 }) +
    clip(box(104, 96, 392, 360), put(h.behind + h.face + h.front, 300, 248, 1.02) + fill(box(104, 288, 392, 200), '#fffdf6')) +
    each(4, i => line(`M132 ${330 + i * 32}L468 ${330 + i * 32}`, '#d8c8ec', 2)) +
    fill(type('thin', '紫苑の手紙', 300, 334, 46, { space: 1 }), '#4a2a7a') +
    cut('M70 250L300 440L530 250L530 546Q530 554 522 554L78 554Q70 554 70 546Z', lin(['#b88ae8', '#9a68d0']), { h: 9 }) +
    line('M72 552L256 404M528 552L344 404', '#7a48b0', 3, 0.6) +
    cut(oval(300, 446, 38), lin(['#e04a6a', '#a82a50']), { h: 5 }) +
    fill(type('mincho', '紫', 300, 462, 42), '#ffc8d4') +
    put(leaf(0, 0, 90, 18, -64, '#5a9a5a', 3) + leaf(0, 0, 100, 18, 34, '#4a8a50', 3), 96, 540) +
    aster(78, 500, 66, 8) +
    aster(160, 556, 50, 20) +
    aster(40, 420, 38) +
    aster(540, 540, 62, 14) +
    aster(566, 446, 40) +
    aster(470, 580, 40, 4)
  );
};
