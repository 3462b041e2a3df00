// What rooms are made of: walls and floor in perspective, windows, curtains.
const { now, all, repeat, through, c, shade, fade, box, path, line, shadow } = require('./pen.js');

// An empty room of the given half width, height and depth. Its floor has boards or tiles.
function walls(s, { half = 3.4, height = 3.2, depth = 6, wall, side = wall, ceiling = shade(wall, 0.4), floor, tiles, skirting }) {
  const base = s.at(0, 0, depth)[1],
    top = s.at(0, height, depth)[1];
  const boards = repeat(Math.round(half * 5) + 1, i => s.wire([-half + i * 0.4, 0, depth], [-half + i * 0.4, 0, 2.3]));
  const ends = repeat(9, i => {
    const x = -half + 0.4 * ((i * 5) % Math.round(half * 5)),
      z = depth - 0.4 - i * 0.3;
    return s.wire([x, 0, z], [x + 0.4, 0, z]);
  });
  const tile = (depth * 100 - 230) / 14;
  const row = j => repeat(Math.round(half * 4), i => (i + j) % 2 && box(i * 50 - half * 100, 230 + tile * j, 50, tile));
  const sides = [-half, half].map(x =>
    path(
      s.quad([x, 0, depth], [x, height, depth], [x, height, 1], [x, 0, 1]),
      fade([c(shade(side, -0.34)), c(shade(side, -0.1))], x < 0 ? [0, 0, 1, 0] : [1, 0, 0, 0]),
    ),
  );
  const ground = y => s.quad([-half, 0, depth], [half, 0, depth], [half, 0, y], [-half, 0, y]);
  return all(
    path(box(0, 0, 2100, 1200), c(wall)),
    path(box(0, 0, 2100, top + 2), fade([c(shade(ceiling, -0.2)), c(ceiling)])),
    path(
      s.quad([-half, 0, depth], [-half, height, depth], [half, height, depth], [half, 0, depth]),
      fade([c(shade(wall, -0.08)), c(wall), c(shade(wall, -0.12))]),
    ),
    sides,
    path(ground(1), fade([c(shade(floor, 0.08)), c(shade(floor, -0.3))], [0, base, 0, 1150], true)),
    tiles ? s.floor(path(repeat(14, row), c(tiles))) : line([boards, ends], c(shade(floor, -0.34)), 2, 'stroke-opacity=".5"'),
    skirting && path(s.quad([-half, 0, depth], [half, 0, depth], [half, 0.14, depth], [-half, 0.14, depth]), c(skirting)),
    path(
      ground(depth - 0.35),
      fade([
        [now().dark, 0.28],
        [now().dark, 0],
      ]),
    ),
  );
}
// A window with its frame; `bars` are further lines across it.
const pane = (outline, view, { frame = '#fff3e6', width = 16, bars = '' } = {}) =>
  all(
    shadow(outline),
    line(outline, c(frame), width * 2),
    through(outline, view, line(bars, c(frame), width * 0.6)),
    line(outline, c(shade(frame, -0.25)), 3),
  );
// A curtain in folds, hanging from x, y.
const curtain = (x, y, w, h, color, folds = 6) =>
  all(
    path(
      box(x, y, w, h),
      fade(
        repeat(folds * 2 + 1, i => c(shade(color, i % 2 ? 0.12 : -0.24))),
        [0, 0, 1, 0],
      ),
    ),
    path(
      box(x, y, w, h),
      fade([
        [now().dark, 0.25],
        [now().dark, 0, 0.15],
        [now().dark, 0, 0.7],
        [now().dark, 0.25],
      ]),
    ),
  );
module.exports = { walls, pane, curtain };
