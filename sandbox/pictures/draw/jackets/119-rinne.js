// There is no right way up. Play it again to make sure.
const { fill, line, cut, put, oval, type, head, who, mane, each, rad, S, again } = require('../kit.js');
exports.title = 'くるくる輪廻';
exports.shade = '#0a1a5a';
exports.draw = () => {
  const arm = k =>
    S(
      Array.from({ length: 26 }, (_, i) => {
        const a = i * 0.22 + k,
          q = 14 + i * 17;
        return [300 + Math.cos(a) * q, 300 + Math.sin(a) * q];
      }),
    );
  const h = head(who('rinne'), { yaw: 0.2, pitch: 0.1, mouth: 'laugh', brows: 'up', back: '' });
  const back = () =>
      mane(
        'rinne',
        [
          [0, -70],
          [110, -40],
          [210, 40],
          [270, 160],
        ],
        [150, 140, 110, 60],
        5,
      ),
    front = () => h.face + h.front;
  return (
    `<rect width="600" height="600" fill="#ffffff"/>` +
    each(8, i =>
      line(arm((i * Math.PI) / 4), ['#13bffc', '#ffffff', '#ffd65c', '#ffffff', '#ff6ab0', '#ffffff', '#5a5af0', '#ffffff'][i], 62),
    ) +
    [back, front]
      .map((part, j) => each(4, i => `<g transform="rotate(${i * 90} 300 300)">${again('part' + j, part, 172, 148, 0.86, -28)}</g>`))
      .join('') +
    cut(oval(300, 300, 96), '#1a1a5a', { h: 8 }) +
    line(oval(300, 300, 84), '#13bffc', 3) +
    [...'くるくる輪廻くるくる輪廻']
      .map((c, i) =>
        put(
          fill(type('pop', c, 0, 0, 26), i % 6 > 3 ? '#ffd65c' : '#ffffff'),
          300 + Math.sin(rad(i * 30)) * 57,
          300 - Math.cos(rad(i * 30)) * 57,
          1,
          i * 30,
        ),
      )
      .join('') +
    fill(oval(300, 300, 15), '#ffffff')
  );
};
