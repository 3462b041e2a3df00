// The first sun of the year turns with them.
const { beams, bulbs, cloud, cut, each, figure, fill, glow, lin, oval, put, rimmed, sleeveOf, star, uniform, who } = require('../kit.js');
const logo = require('../logos/event-6.js');
exports.title = logo.title;
exports.shade = '#4a1040';
exports.draw = () =>
  `<rect width="900" height="360" fill="${lin(['#3a4ad8', ['#ff8ac0', 1, 0.55], '#ffd98a'])}"/>` +
  beams(690, 210, 190, '#fff0c0', { n: 26, l: 90, w: 9 }) +
  glow(690, 200, 330, '#fff6d0', 0.9) +
  cut(oval(690, 208, 164), lin(['#ff9a6a', '#ff5a5a']), { h: 6 }) +
  each(
    8,
    i =>
      cut(`M${396 + i * 68} -10H${464 + i * 68}V34Q${430 + i * 68} 66 ${396 + i * 68} 34Z`, i % 2 ? '#ffffff' : '#e8405c', { h: 4 }) +
      fill(star(430 + i * 68, 28, 10), i % 2 ? '#ffb02e' : '#ffe08a'),
  ) +
  bulbs([390, 60], [910, 60], 8, 15, ['#fff6c0', '#ffffff'], 5) +
  cloud(420, 372, 1.1, '#fff0f6', 3) +
  rimmed(
    ['#ffffff', 0, -3],
    () =>
      figure('sora', {
        at: [802, 190],
        k: 0.76,
        roll: 8,
        head: { yaw: -0.25, mouth: 'grin', eyes: 'open', brows: 'up' },
        wear: uniform(who('sora')),
        right: { to: [176, 70], hand: 'uucc in', turn: 6, sleeve: sleeveOf(who('sora')) },
      }) +
      figure('rinne', {
        at: [614, 184],
        k: 0.86,
        roll: -8,
        head: { yaw: 0.2, mouth: 'laugh', eyes: 'happy', brows: 'up' },
        wear: uniform(who('rinne')),
        left: { to: [-200, 50], hand: 'uuuu out', sleeve: sleeveOf(who('rinne')) },
      }),
  ) +
  put(logo.draw(), -40, 18, 0.66);
