// Take the sky, move it a little to the right, and save.
const { lin, fill, line, cut, put, box, type, figure, rimmed, clip, dashed, cloud } = require('../kit.js');
exports.title = '青空エディット';
exports.shade = '#1a3a8a';
exports.draw = () => {
  const scene = () =>
    fill(box(0, 0, 600, 600), lin(['#3a8af4', ['#8acaff', 1, 0.7], '#e8f6ff'])) +
    cloud(110, 190, 0.9, '#ffffff', 4) +
    cloud(510, 420, 1, '#ffffff', 4) +
    rimmed(['#ffffff', 0, -4], () =>
      figure('sora', {
        at: [300, 296],
        k: 1.16,
        roll: -5,
        head: { yaw: -0.1, pitch: 0.25, mouth: 'open', gaze: [-0.3, -0.5], brows: 'up' },
        wear: ['knit', { c: '#ffffff', neck: '#6495ed' }],
      }),
    );
  const all = scene(),
    slice = (y, h, dx) => put(clip(box(0, y, 600, h), all), dx, 0);
  const knob = (x, y) => cut(box(x - 8, y - 8, 16, 16), '#ffffff', { h: 2 }) + line(box(x - 8, y - 8, 16, 16), '#2a5ad8', 3);
  return (
    all +
    slice(120, 76, 52) +
    slice(398, 36, -40) +
    slice(434, 66, 64) +
    dashed(box(52, 120, 540, 76), '#ffffff', 4, '12 9') +
    dashed(box(64, 434, 528, 66), '#ffffff', 4, '12 9') +
    [
      [52, 120],
      [592, 120],
      [52, 196],
      [592, 196],
      [64, 434],
      [64, 500],
      [592, 434],
      [592, 500],
    ]
      .map(p => knob(...p))
      .join('') +
    put(
      cut('M0 0L0 50L13 39L22 59L32 54L23 35L40 34Z', '#ffffff', { h: 4 }) +
        line('M0 0L0 50L13 39L22 59L32 54L23 35L40 34Z', '#1a2a5a', 3.4),
      96,
      452,
      1.2,
    ) +
    fill(box(0, 524, 600, 76), '#10225a') +
    fill(type('maru', '青空エディット', 24, 580, 52, { anchor: 'start', space: 2 }), '#ffffff') +
    line('M444 546L444 584', '#33ffcc', 4)
  );
};
