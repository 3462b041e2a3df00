// Her bag was full this morning. By midnight the whole street will chew; the cat carries the rest.
// prettier-ignore
const { place, figure, glow, cut, fill, line, lin, box, oval, each, put, text, rimmed, scatter, star, leaf, cat, mix, snowflake } = require('../kit.js');
exports.title = '年の瀬のおすそわけ';
exports.shade = '#3a0c24';
const orange = (x, y, R) =>
  put(
    cut(oval(0, 0, R, R * 0.9), lin(['#ffc05a', '#f0802c']), { h: 4 }) +
      fill(oval(-R * 0.3, -R * 0.34, R * 0.24, R * 0.16), '#ffe8b0', 0.9) +
      leaf(2, -R * 0.8, R * 0.8, R * 0.26, 50, '#4aa860', 2),
    x,
    y,
  );
const parcel = (x, y, w, h, c, k, a = 0) =>
  put(
    cut(box(-w / 2, -h, w, h, 10), lin([mix(c, '#ffffff', 0.2), c]), {
      h: 7,
      inside: each(12, i => fill(star(-w / 2 + ((i * 67) % w), -h + ((i * 41) % h), 12), '#ffffff', 0.35)),
    }) +
      cut(`M0 ${-h}C-70 ${-h - 70} -100 ${-h - 10} -20 ${-h + 4}ZM0 ${-h}C70 ${-h - 70} 100 ${-h - 10} 20 ${-h + 4}Z`, c, { h: 4 }) +
      cut(oval(0, -h, 19, 16), mix(c, '#ffffff', 0.25), { h: 2 }) +
      (k ? text(k, 0, -h * 0.26, h * 0.46, '#fff6e0') : ''),
    x,
    y,
    1,
    a,
  );
exports.draw = () => {
  let s = place('street-evening', 1050, 560, 1.2, '#c83a4a', 0.22) + glow(905, 430, 640, '#ffe8b8', 0.95);
  // Rice straw and paper for the new year.
  s +=
    line('M-20 190C500 300 1310 300 2120 170', '#d8a85a', 34) +
    line('M-20 184C500 294 1310 294 2120 164', '#f4d08a', 9) +
    each(13, i => {
      const x = 60 + i * 164,
        y = 204 + Math.sin((i / 12) * Math.PI) * 72;
      return i % 2
        ? cut(
            `M${x - 24} ${y}L${x + 24} ${y}L${x + 10} ${y + 50}L${x + 40} ${y + 50}L${x + 22} ${y + 110}L${x - 22} ${y + 100}L${x - 8} ${y + 56}L${x - 36} ${y + 54}Z`,
            '#ffffff',
            { h: 4 },
          )
        : orange(x, y + 24, 34);
    });
  const sleeve = { c: '#c8344a', cuff: '#ffe0b0', cuffLong: 20, w: [80, 78, 66] };
  s += rimmed(['#fff0c8', 0, -4], () =>
    figure('anzu', {
      at: [905, 440],
      roll: -8,
      head: { yaw: 0.1, mouth: 'laugh', eyes: 'wink', winks: 'left', brows: 'up' },
      wear: ['jacket', { c: '#c8344a', shirt: '#fff6e8', lapel: '#8a1c3a', buttons: '#ffd98a' }],
      cape: () =>
        cut('M-72 -30C-96 24 -44 62 0 62C44 62 96 24 72 -30C34 0 -34 0 -72 -30Z', lin(['#ffb46a', '#f0884a']), {
          h: 7,
          inside: each(6, i => line(`M${-90 + i * 36} -40L${-70 + i * 30} 80`, '#fff2dc', 9, 0.8)),
        }),
      left: {
        to: [-226, 120],
        hand: 'uuuu none',
        turn: -20,
        flip: 0,
        sleeve,
        upright: 1,
        carries: put(parcel(0, 0, 170, 100, '#7a4ad0', '福'), -14, -34, 0.94, -4),
      },
      right: {
        to: [236, 150],
        hand: 'uuuu none',
        turn: 20,
        flip: 1,
        sleeve,
        upright: 1,
        carries: orange(-26, -76, 38) + orange(50, -76, 38) + orange(12, -132, 38),
      },
    }),
  );
  // What is left for the others.
  s +=
    cut(box(250, 960, 1310, 260, 14), lin(['#e8b070', '#a8603a']), { h: 14 }) +
    fill(box(250, 960, 1310, 13, 6), '#fff0c8') +
    cut(box(660, 976, 490, 66, 10), '#fffaf0', { h: 5 }) +
    text('どうぞ ひとつずつ', 905, 1024, 42, '#b02a3c') +
    parcel(420, 964, 220, 130, '#2a9a8a', '餅', -2) +
    parcel(420, 836, 150, 84, '#ffb02e', '', 3) +
    parcel(1400, 964, 230, 120, '#e0567a', '茶') +
    orange(1230, 930, 40) +
    orange(620, 930, 40) +
    orange(1158, 934, 36) +
    put(
      cut(oval(0, -28, 76, 34), '#ffffff', { h: 4 }) + cut(oval(0, -74, 56, 27), '#ffffff', { h: 4 }) + orange(0, -116, 27),
      1420,
      846,
      0.95,
    ) +
    put(cat(0, 0, 1.15, '#fff6e8', { over: put(parcel(0, 0, 84, 56, '#7a4ad0', ''), 0, -130, 1, 6) }), 1660, 1080);
  return (
    s +
    scatter(46, [80, 150, 1940, 760], [[905, 440, 260, 280]], (x, y, i) =>
      i % 7 ? fill(oval(x, y, 4 + (i % 4) * 2), '#ffffff', 0.85) : snowflake(x, y, 18 + (i % 3) * 6, '#ffffff'),
    )
  );
};
