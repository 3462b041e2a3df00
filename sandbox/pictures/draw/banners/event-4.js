// The curtain opens, and they are the ones who clap.
const { figure, fill, lin, box, put, rimmed, glow, curtain, scatter, rays, star } = require('../kit.js');
const logo = require('../logos/event-4.js');
exports.title = logo.title;
exports.shade = '#5a0c1c';
exports.draw = () => {
  const clap = c => ({
    left: { to: [-30, 250], elbow: [-206, 320], hand: 'pray', turn: -78, flip: 0, sleeve: { c, cuff: '#ffffff' } },
    right: { to: [30, 242], elbow: [206, 310], hand: 'pray', turn: 78, flip: 1, sleeve: { c, cuff: '#ffffff' } },
  });
  return (
    `<rect width="900" height="360" fill="${lin(['#ffe08a', '#fff6d8'])}"/>` +
    rays(690, 180, 800, 26, '#ffc23c', 0.45, 2) +
    glow(690, 180, 260, '#ffffff', 0.9) +
    rimmed(
      ['#ffffff', 0, -3],
      () =>
        figure('midori', {
          at: [796, 186],
          k: 0.78,
          roll: 7,
          head: { yaw: -0.2, mouth: 'smile', eyes: 'happy' },
          wear: ['jacket', { c: '#7da852', shirt: '#ffffff', tie: '#ffe08a' }],
          ...clap('#7da852'),
        }) +
        figure('akane', {
          at: [606, 176],
          k: 0.86,
          roll: -7,
          head: { yaw: 0.15, mouth: 'laugh', brows: 'up' },
          wear: ['jacket', { c: '#b22222', shirt: '#ffffff', lapel: '#7a1420', buttons: '#ffd98a', trim: '#ffd98a' }],
          ...clap('#b22222'),
        }),
    ) +
    curtain([-20, -20, -20], [120, 70, 30], -10, 380, 4, '#e0383c', '#a81c2c', { light: '#ff9a8a', hem: '#ffd98a' }) +
    curtain([868, 886, 896], [920, 920, 920], -10, 380, 2, '#e0383c', '#a81c2c', { light: '#ff9a8a', h: 8 }) +
    put(logo.draw(), -2, 24, 0.67) +
    scatter(
      46,
      [40, 0, 840, 340],
      [
        [606, 180, 100, 130],
        [796, 180, 90, 120],
        [270, 180, 250, 140],
      ],
      (x, y, i) =>
        put(
          fill(i % 2 ? box(-7, -4, 14, 8, 2) : star(0, 0, 9), ['#ff5a5a', '#3ac08a', '#3a9af0', '#a85af0', '#ffffff'][i % 5]),
          x,
          y,
          1,
          i * 47,
        ),
    )
  );
};
