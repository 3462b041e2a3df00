// Before and after are the same distance away. The star below is a little late.
const { lin, fill, line, cut, put, box, oval, type, figure, star, glow, glints, clip } = require('../kit.js');
exports.title = '凪のあとさき';
exports.shade = '#2a5a7a';
exports.draw = () => {
  const half = m =>
    put(
      cut(oval(430, 190, 62), '#fffbe8', { h: 0 }) +
        put(
          figure('minato', {
            at: [0, 0],
            k: 0.36,
            roll: -6,
            head: { yaw: 0.4, eyes: 'calm', mouth: 'soft' },
            wear: ['knit', { c: '#ffffff', stripe: '#3a9ab8', low: 1 }],
            left: { to: [-170, 350], hand: '', sleeve: { c: '#ffffff' } },
            right: { to: [170, 350], hand: '', sleeve: { c: '#ffffff' } },
          }),
          206,
          172,
        ) +
        cut('M84 262C160 280 250 280 330 256C318 290 300 304 290 306L116 306C100 300 90 284 84 262Z', lin(['#fff6e8', '#d89a7a']), {
          h: 0,
        }) +
        line('M84 262C160 280 250 280 330 256', '#e0564a', 7),
      0,
      0,
    );
  return (
    `<rect width="600" height="600" fill="${lin(['#8ac8dc', ['#ffe8d0', 1, 0.5], ['#f4d8cc', 1, 0.501], '#5a9ab8'])}"/>` +
    glow(430, 190, 190, '#ffffff', 0.8) +
    clip(box(0, 0, 600, 306), half(0)) +
    `<g transform="translate(0 600) scale(1 -1)" opacity=".42">${clip(box(0, 0, 600, 299), half(1))}</g>` +
    line('M0 301L600 301', '#ffffff', 2.5, 0.9) +
    glints(26, [60, 312, 480, 240], '#ffffff', 4, 0.5) +
    fill(type('kaisei', '凪の', 548, 34, 66, { down: 1, space: 4 }), '#2a5a7a') +
    fill(type('kaisei', 'あとさき', 548, 318, 58, { down: 1, space: 4 }), '#ffffff') +
    fill(star(92, 70, 13), '#ffffff') +
    fill(star(104, 536, 13), '#ffffff', 0.7)
  );
};
