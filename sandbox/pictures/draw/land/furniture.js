// Furniture that faces us, and what lies on it.
const { now, all, repeat, group, turned, n, random, c, shade, fade, box, oval, path, line, thread, dots, sheet } = require('./pen.js');
const { foot, metal } = require('./things.js');

// A row of books, w long and up to h high, with a gap here and there.
function books(w, h, seed = 1, colors = ['#ff8f9f', '#ffc86b', '#7fd0c4', '#8fa8ff', '#f6e7d8', '#b58be8']) {
  const r = random(seed),
    spines = colors.map(() => []),
    labels = [];
  for (let x = 0; x < w - 4;) {
    const b = Math.min(r(3, 7), w - x),
      t = r(h * 0.68, h);
    if (r() < 0.12) {
      x += r(8, 20);
      continue;
    }
    spines[Math.floor(r(colors.length))].push(box(x, -t, b - 0.5, t));
    if (b > 4.5) labels.push(`M${n(x + 1.2)} ${n(-t * 0.8)}h${n(b - 2.9)}`);
    x += b;
  }
  return all(
    spines.map((d, i) => d.length && path(d, c(colors[i]))),
    line(labels, c('#fff6e0'), 1.6, 'stroke-opacity=".7"'),
  );
}
// Shelves with what `put(row, width, height)` lays on each board.
function shelf(w, h, rows, put, color = '#b9775f', back = '#7d4a5a') {
  const step = (h - 4) / rows;
  const board = i =>
    all(
      group(5, (i + 1) * step - h, 1, put(i, w - 10, step - 8)),
      path(box(4, (i + 1) * step - h, w - 8, 4), c(shade(color, 0.12))),
      path(box(4, (i + 1) * step - h + 4, w - 8, 3), now().dark, 'fill-opacity=".3"'),
    );
  return all(
    sheet(box(0, -h, w, h), c(color), 0.5),
    path(box(4, 4 - h, w - 8, h - 8), fade([c(shade(back, -0.25)), c(back)])),
    repeat(rows, board),
  );
}

// ---- to sit on
const cushion = (color, turn = 0) =>
  turned(
    turn,
    path('M-25 -36Q0 -43 25 -36Q30 -18 25 0Q0 4 -25 0Q-30 -18 -25 -36Z', c(color)),
    path('M5 -39Q15 -38 25 -36Q30 -18 25 0Q10 3 -5 2Q15 -15 5 -39Z', c(shade(color, -0.18))),
  );
const armchair = (color = '#ff8f8f') =>
  all(
    foot(58),
    path([box(-36, -12, 5, 12), box(31, -12, 5, 12)], c('#a8685c')),
    sheet('M-38 -20V-74Q-38 -98 0 -98T38 -74V-20Z', c(shade(color, -0.12)), 0.4),
    path('M-31 -30V-70Q-31 -90 0 -90T31 -70V-30Z', c(color)),
    sheet(box(-40, -46, 80, 24, 9), c(shade(color, 0.14)), 0.35),
    path(box(-44, -28, 88, 18, 6), c(shade(color, -0.16))),
    [-1, 1].map(k => sheet(box(k * 42 - 9, -60, 18, 50, 9), c(shade(color, k < 0 ? 0.1 : -0.08)), 0.3)),
  );
const officeChair = (color = '#ff8f8f') =>
  all(
    foot(34),
    thread('M-24 -5H24M0 -5V-46', c(metal), 5),
    dots(
      [
        [-24, -4],
        [0, -3],
        [24, -4],
      ],
      4.5,
      c('#3f3578'),
    ),
    sheet('M-23 -56V-92Q-23 -108 0 -108T23 -92V-56Q0 -50 -23 -56Z', c(color), 0.3),
    path('M-17 -60V-90Q-17 -102 0 -102T17 -90V-60Q0 -56 -17 -60Z', c(shade(color, 0.16))),
    path(box(-26, -52, 52, 10, 5), c(shade(color, -0.15))),
  );
const chair = (color = '#d9946c', seat = '#f2c08f') =>
  all(
    foot(26),
    thread('M-18 -44L-21 0M18 -44L21 0M-12 -44L-13 -6M12 -44L13 -6', c(shade(color, -0.2)), 4),
    thread('M-19 -46V-78Q-19 -92 0 -92T19 -78V-46M-9 -48V-88M9 -48V-88M0 -48V-90', c(color), 4),
    path(box(-23, -50, 46, 8, 4), c(seat)),
  );

// ---- for a cafe
const table = (w = 90, color = '#f2c08f') =>
  all(
    foot(w * 0.4),
    path('M-22 0Q0 -8 22 0V-3Q4 -9 4 -20V-68H-4V-20Q-4 -9 -22 -3Z', c(metal)),
    path(oval(0, -72, w / 2, 9), c(shade(color, -0.25))),
    path(oval(0, -75, w / 2, 9), c(color)),
  );
const cup = (color = '#fff6ea') =>
  all(
    path('M-7 -11H7Q7 0 0 0T-7 -11Z', c(color)),
    line('M7 -9Q13 -8 5 -3', c(color), 2),
    path(oval(0, -11, 7, 1.8), c('#8a5348')),
    path(oval(0, 0.5, 11, 1.8), c(shade(color, -0.1))),
  );
const jar = color => path(box(-6, -20, 12, 20, 3), c(color)) + path(box(-6, -23, 12, 4, 1.5), c('#b9775f'));
function cups(count, seed = 1) {
  const r = random(seed),
    colors = ['#fff6ea', '#ffb3a6', '#a9d8d0', '#ffd98a'];
  return all(repeat(count, i => group(11 + i * 23, 0, 1, (r() < 0.25 ? jar : cup)(colors[Math.floor(r(4))]))));
}
const cake = (a = '#ffb3c6', b = '#fff3e0') =>
  all(
    path(box(-12, -13, 24, 13, 2), c(b)),
    path('M-13 -13Q-13 -18 -8 -18H8Q13 -18 13 -13V-8Q10 -5 7.5 -8T2 -8T-3 -8T-8 -8T-13 -9Z', c(a)),
    dots([[0, -20]], 2.8, c('#ff5f6f')),
  );
const coffeeMachine = (color = '#ff8a7a') =>
  all(
    path(box(-34, -8, 68, 8, 2), c(metal)),
    path(box(-28, -40, 56, 32), c('#8f84c8')),
    sheet(box(-36, -64, 72, 28, 5), c(color), 0.3),
    path(box(-36, -64, 72, 7, 3.5), c(shade(color, 0.35))),
    path([box(-19, -36, 12, 7), box(7, -36, 12, 7)], c('#453a7a')),
    group(-13, -9, 0.8, cup()),
    group(13, -9, 0.8, cup('#a9d8d0')),
    path(
      [-22, -8, 6, 20].map(x => box(x - 6, -71, 12, 7, 2)),
      c('#fff6ea'),
    ),
    dots(
      [
        [-24, -47],
        [24, -47],
      ],
      4,
      c('#fff6ea'),
    ),
    dots([[0, -50]], 7, c('#fff6ea')),
    line('M0 -50L4 -54', c(metal), 1.6),
  );
// A glass case with cakes in two rows.
const cakeCase = () => {
  const row = colors => colors.map((color, i) => group(-27 + i * 27, 0, 0.82, cake(color)));
  return all(
    path(box(-44, -46, 88, 46, 5), c('#dff0f5'), 'fill-opacity=".75"'),
    group(0, -2, 1, row(['#ffb3c6', '#c99a7a', '#ffe08f'])),
    group(0, -25, 1, row(['#ffe08f', '#b9a2ff', '#a9d8b0'])),
    path(box(-42, -25, 84, 2), c('#fff6ea')),
    line(box(-44, -46, 88, 46, 5), c('#fff6ea'), 3),
    path('M-38 -42h18l-14 36h-4Z', '#fff', 'fill-opacity=".4"'),
  );
};

module.exports = {
  books,
  shelf,
  cushion,
  armchair,
  officeChair,
  chair,
  table,
  cup,
  cups,
  cake,
  coffeeMachine,
  cakeCase,
};
