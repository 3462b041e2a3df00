// The door is open, the tea is hot, your name is on the list.
const {
  type,
  logo,
  ribbon,
  figure,
  cut,
  fill,
  line,
  lin,
  box,
  oval,
  each,
  rimmed,
  rays,
  flags,
  who,
  uniform,
  sleeveOf,
  clip,
} = require('../kit.js');
exports.title = 'ようこそキャンペーン';
exports.shade = '#3a1a4a';
exports.draw = () =>
  `<rect width="900" height="360" fill="${lin(['#8a5ae0', '#c88af4'])}"/>` +
  each(12, i => fill(box(i * 80, 0, 40, 360), '#ffffff', 0.05)) +
  // The door.
  cut('M520 380L520 130C520 -20 880 -20 880 130L880 380Z', lin(['#fff6d8', '#ffd98a']), { h: 10 }) +
  clip('M520 380L520 130C520 -20 880 -20 880 130L880 380Z', rays(700, 200, 340, 20, '#ffffff', 0.5, 3)) +
  line('M520 380L520 130C520 -20 880 -20 880 130L880 380', '#ffffff', 15) +
  cut('M528 400L528 130C530 60 570 34 600 26L590 330Z', lin(['#7a4ac8', '#4a2a8a'], 0), { h: 8 }) +
  cut('M872 400L872 130C870 60 830 34 800 26L810 330Z', lin(['#4a2a8a', '#7a4ac8'], 0), { h: 8 }) +
  fill(oval(580, 214, 8) + oval(820, 214, 8), '#ffd98a') +
  rimmed(['#ffffff', 0, -3], () =>
    figure('aoi', {
      at: [700, 178],
      k: 0.78,
      roll: 7,
      head: { yaw: -0.15, mouth: 'open', eyes: 'happy', brows: 'up' },
      wear: uniform(who('aoi')),
      left: { to: [-216, 170], elbow: [-206, 320], hand: 'uuuu out', turn: -10, sleeve: sleeveOf(who('aoi')) },
      right: { to: [216, 170], elbow: [206, 320], hand: 'uuuu out', turn: 10, sleeve: sleeveOf(who('aoi')) },
    }),
  ) +
  flags([-20, 20], [500, 34], 26, 11, ['#ffd65c', '#ff8ab8', '#8affea', '#ffffff'], 28) +
  logo(
    type('pop', 'ようこそ', 252, 184, 116, { by: i => ({ a: [-6, 3, -3, 6][i], y: [4, -6, 2, -4][i] }) }),
    ['#fff6c0', ['#ffd04a', 1, 0.5], '#ff8a3c'],
    { dark: '#4a1a8a', w: 8 },
  ) +
  logo(type('maru', 'キャンペーン', 252, 262, 60, { space: 2 }), ['#ffffff', '#f0e0ff'], { dark: '#4a1a8a', edge: '', w: 6 }) +
  ribbon(252, 312, 300, 'はじめての かたへ おくりもの', '#ff6a9a', '#ffffff', { size: 20, space: 0 });
