// The lines of a city's metro make an umbrella. Somebody has already closed theirs.
const { lin, fill, line, cut, put, box, oval, each, type, rad } = require('../kit.js');
exports.title = '雨上がりメトロ';
exports.shade = '#4a6a8a';
exports.draw = () => {
  const colours = ['#ff5a6a', '#ff9a3c', '#ffd23c', '#3ac08a', '#3a9af0', '#8a5af0'];
  const stop = (x, y, c, R = 10) => fill(oval(x, y, R), '#ffffff') + line(oval(x, y, R), c, 5);
  let s = `<rect width="600" height="600" fill="${lin(['#f8fcff', '#dceefa'])}"/>`;
  colours.forEach((c, i) => {
    const R = 240 - i * 23;
    s +=
      line(
        `M${300 - R} 300C${300 - R} ${300 - R * 1.32} ${300 + R} ${300 - R * 1.32} ${300 + R} 300${i === 0 ? 'L560 320L620 320' : i === 5 ? '' : ''}`,
        c,
        15,
      ) +
      stop(300 - R, 300, c) +
      stop(300 + R, 300, c) +
      stop(300 + Math.cos(rad(-50 - i * 16)) * R, 300 - R * 0.985 * Math.abs(Math.sin(rad(-50 - i * 16))), c, 8);
  });
  // The handle is the line that everybody takes home.
  s +=
    line('M300 60L300 470C300 528 214 528 214 470', '#2a3a6a', 17) +
    each(5, i => stop(300, 300 + i * 42, '#2a3a6a')) +
    stop(214, 466, '#2a3a6a') +
    line('M300 60L300 28', '#2a3a6a', 11);
  s += [
    [66, 410],
    [110, 356],
    [508, 382],
    [470, 440],
    [556, 438],
    [80, 100],
    [534, 90],
    [40, 220],
  ]
    .map(([x, y]) =>
      fill(
        `M${x} ${y - 17}C${x + 14} ${y} ${x + 10} ${y + 13} ${x} ${y + 13}C${x - 10} ${y + 13} ${x - 14} ${y} ${x} ${y - 17}Z`,
        '#8ac8f0',
      ),
    )
    .join('');
  return (
    s +
    put(
      cut(box(-134, -62, 268, 132, 10), '#ffffff', { h: 7 }) +
        fill(type('maru', '雨上がり', 0, -16, 44), '#2a3a6a') +
        fill(type('maru', 'メトロ', 0, 30, 48, { space: 10 }), '#2a3a6a') +
        fill(box(-134, 44, 268, 14), '#3ac08a') +
        fill('M104 34L134 51L104 68Z', '#2a3a6a'),
      448,
      492,
    )
  );
};
