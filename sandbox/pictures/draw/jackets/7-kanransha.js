// The town is above, the stars are below, and she sees nothing odd in it.
const { lin, fill, line, cut, put, box, oval, each, type, glow, rad, f, figure, mane, rimmed, spark, scatter } = require('../kit.js');
exports.title = 'さかさまの観覧車';
exports.shade = '#0a0a3a';
exports.draw = () => {
  const wheel =
    glow(0, 0, 330, '#8ae0ff', 0.6) +
    each(16, i => line(`M0 0L${f(Math.cos(rad(i * 22.5)) * 215)} ${f(Math.sin(rad(i * 22.5)) * 215)}`, '#8ac8ff', 3)) +
    line(oval(0, 0, 215), '#d8f0ff', 8) +
    line(oval(0, 0, 178), '#8ac8ff', 4) +
    line('M0 0L-90 330M0 0L90 330', '#ffd98a', 11) +
    each(12, i =>
      put(
        cut('M-19 -8L19 -8L16 18Q0 26 -16 18Z', ['#ff7a9a', '#ffd65c', '#5ad8c0', '#b08aff'][i % 4], { h: 3 }) +
          line('M0 -22L0 -8', '#ffffff', 3),
        Math.cos(rad(i * 30 + 15)) * 215,
        Math.sin(rad(i * 30 + 15)) * 215 + 20,
      ),
    );
  const town = each(13, i => {
    const h = 70 + ((i * 47) % 90);
    return (
      fill(box(i * 48 - 8, 600 - h, 45, h + 10), ['#3a2a8a', '#4a34a0', '#2c2070'][i % 3]) +
      each(6, j => fill(box(i * 48 + (j % 2) * 17, 612 - h + ((j / 2) | 0) * 20, 9, 11), '#ffe08a', (i + j * 3) % 3 ? 0.9 : 0.2))
    );
  });
  return (
    `<rect width="600" height="600" fill="${lin(['#ff9ac8', ['#8a5ae0', 1, 0.35], '#0e1452'])}"/>` +
    scatter(90, [0, 260, 600, 340], [], (x, y, i) => fill(i % 7 ? oval(x, y, 1 + (i % 3) * 0.6) : spark(x, y, 9), '#ffffff', 0.9)) +
    `<g transform="rotate(180 300 300)">${put(wheel, 300, 330, 1)}${town}` +
    rimmed(['#e8fbff', 0, -4], () =>
      figure('rinne', {
        at: [300, 286],
        k: 0.78,
        roll: 7,
        head: { yaw: 0.1, mouth: 'laugh', brows: 'up', back: '' },
        under:
          mane(
            'rinne',
            [
              [-20, -40],
              [-70, -130],
              [-80, -240],
              [-110, -360],
            ],
            [150, 170, 150, 100],
            6,
          ) +
          mane(
            'rinne',
            [
              [20, -40],
              [70, -130],
              [70, -250],
              [100, -370],
            ],
            [150, 170, 150, 100],
            6,
          ),
        wear: ['knit', { c: '#16b4f4', neck: '#ffffff', stripe: '#ffffff' }],
        left: { to: [-236, 20], hand: 'uuuu out', sleeve: { c: '#16b4f4', cuff: '#ffe08a' } },
        right: { to: [236, 20], hand: 'uuuu out', sleeve: { c: '#16b4f4', cuff: '#ffe08a' } },
      }),
    ) +
    '</g>' +
    fill(type('pop', 'さかさまの', 30, 560, 44, { anchor: 'start' }), '#ffffff') +
    put(fill(type('pop', '観覧車', 0, 17, 64), '#ffe08a'), 470, 544, 1, 180)
  );
};
