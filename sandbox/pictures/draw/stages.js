// node draw/stages.js: the three stages of the film reel, with everything that stands on them or is held there.
//   ../../content/pictures/spin/  backdrops and still things, which ship with the app
//   figures/                      what moves; see `figure` below
//   props/                        what small characters hold
// Everything has the units of the small characters, who are 430 high; y 0 is the ground.
const fs = require('fs');
const path = require('path');
const lib = require('./lib.js');
const { r, rs, f, mix, rad, each, star, spark, box, oval, lin, fill, line, cut, put, glow, clip } = lib;

const top = path.join(__dirname, '..');
const app = path.join(top, '../../content/pictures/spin');
const write = (folder, name, svg) => fs.writeFileSync(path.join(folder, name + '.svg'), svg);

const Bright = ['#FF6991', '#FFC02D', '#33CFE8', '#A978FF', '#7FDB6A', '#FF8BD0'];
const twinkle = (x, y, s, c = '#FFF6D8') => fill(spark(x, y, 20 * s), c);
const bulb = (x, y, q = 7, i = 0) =>
  fill(oval(x, y, q * 2.3), '#ffe9a8', 0.3) + fill(oval(x, y, q), i % 2 ? '#fff6d8' : '#ffd76a');
const shade = (x, y, w, o = 0.42) => fill(oval(x, y, w, w * 0.13), '#12092f', o);
const turned = (s, a, x = 0, y = 0) => `<g transform="rotate(${f(a)} ${f(x)} ${f(y)})">${s}</g>`;

// ---- The stages: 2100 x 900 layout units, the middle 1600 are always seen. The floor begins at 652.
function backdrop(name, seed, paint) {
  const svg = lib.page(paint, { size: [2100, 900], seed });
  write(app, name, svg.replace('width="2100" height="900"', 'width="1400" height="600"'));
}
const boards = (from, to, seam, edge) =>
  fill(box(0, 652, 2100, 248), lin([from, to])) +
  each(31, i => line(`M${f(1050 + (i - 15) * 92)} 652L${f(1050 + (i - 15) * 176)} 900`, seam, 3, 0.45)) +
  fill(box(0, 649, 2100, 5), edge, 0.75) +
  glow(1050, 764, 700, '#fff0d8', 0.42, 108);

backdrop('stage-park', 21, () => {
  const hill = (y, c, s) =>
    fill(`M0 ${y}C210 ${y - 44} 400 ${y - 10} 620 ${y - 32}S1130 ${y - 8} 1350 ${y - 30} 1870 ${y - 4} 2100 ${y - 42}V900H0Z`, c);
  return (
    fill(box(0, 0, 2100, 700), lin(['#1a1260', '#5a2fb0', '#ff8fc7'])) +
    each(110, () => fill(oval(r(2100), r(380), r(1, 3.2)), '#ffffff', r(0.3, 0.95))) +
    [
      [560, 150, 78, '#FF8BD0'],
      [1530, 196, 96, '#8fd8ff'],
      [1330, 92, 50, '#FFD76A'],
      [210, 240, 60, '#8fd8ff'],
      [1890, 110, 64, '#FFB36A'],
    ]
      .map(([x, y, q, c]) =>
        each(18, i => {
          const a = rad(i * 20);
          return line(
            `M${f(x + q * 0.42 * Math.cos(a))} ${f(y + q * 0.42 * Math.sin(a))}L${f(x + q * Math.cos(a))} ${f(y + q * Math.sin(a))}`,
            c,
            5,
            0.85,
          );
        }),
      )
      .join('') +
    glow(1050, 640, 900, '#ff9fd0', 0.35, 200) +
    hill(590, '#4a279c') +
    each(16, i => {
      const x = i * 136 + 30,
        h = 26 + ((i * 37) % 40);
      return fill(`M${x - 30} 600L${x} ${600 - h * 2}L${x + 30} 600Z`, '#3d2190');
    }) +
    [
      [812, 612, 1, '#ff7fc0'],
      [1268, 606, 0.86, '#66c8ff'],
      [520, 612, 0.7, '#ffc45a'],
      [1570, 610, 0.74, '#b78bff'],
    ]
      .map(([x, y, q, c]) =>
        put(
          fill('M-70 0V-46L0-104 70-46V0Z', mix(c, '#4a279c', 0.35)) +
            [-46, 0, 46].map(t => fill(`M0-104L${t - 12}-46V0h24V-46Z`, '#ffe9ff', 0.5)).join('') +
            fill('M0-104V-136L30-125 0-114Z', c) + each(7, i => bulb(-66 + i * 22, -44 + (i % 2) * 4, 4, i)),
          x, y, q),
      )
      .join('') +
    hill(628, '#32187c') +
    each(34, i => bulb(i * 64 + 12, 624 + Math.sin(i * 1.7) * 9, 4.5, i)) +
    boards('#8a4fd0', '#3a1c80', '#2a1466', '#ffc9f0')
  );
});

backdrop('stage-casino', 5, () => {
  const drape = x =>
    cut(`M${x} -10H${x + 350}V60Q${x + 175} 168 ${x} 60Z`, lin(['#8a1f5c', '#5a1250']), { h: 10 }) +
    each(4, i => line(`M${x + 50 + i * 84} -10Q${x + 70 + i * 70} 60 ${x + 90 + i * 56} 108`, '#3a0a3c', 6, 0.35)) +
    each(9, i => {
      const t = (i + 0.5) / 9;
      return bulb(x + t * 350, 66 + Math.sin(t * Math.PI) * 54, 6, i);
    });
  const column = x =>
    cut(box(x - 30, 60, 60, 600, 6), lin(['#6a2a8c', '#a84aa8', '#5a2080'], 0), { h: 8 }) +
    cut(box(x - 46, 596, 92, 60, 10), lin(['#ffd98a', '#c8803a']), { h: 6 }) +
    cut(box(x - 46, 150, 92, 40, 10), lin(['#ffd98a', '#c8803a']), { h: 6 });
  return (
    fill(box(0, 0, 2100, 700), lin(['#3a0f46', '#7a1f5c', '#b8336a'])) +
    each(11, q => each(26, i => fill(`M${i * 86 + (q % 2) * 43} ${q * 64 - 24}l16 24-16 24-16-24Z`, '#d84a86', 0.22))) +
    glow(1050, 330, 760, '#ff9fb8', 0.4, 320) +
    [
      ['M0 20C-26 0-30-24-14-32-6-36 0-30 0-22 0-30 6-36 14-32 30-24 26 0 0 20Z', 800, 372, '#ff8fb8'],
      ['M0-36L26 0 0 36-26 0Z', 930, 300, '#8fe0ff'],
      ['M0-34C26-14 32 6 16 14 8 18 2 12 2 8L8 30H-8L-2 8C-2 12-8 18-16 14-32 6-26-14 0-34Z', 1170, 300, '#c9a8ff'],
      [star(0, 0, 34), 1300, 372, '#ffe08a'],
    ]
      .map(([d, x, y, c]) => glow(x, y, 90, c, 0.45) + put(line(d, c, 7), x, y, 1.5))
      .join('') +
    [250, 620, 1480, 1850].map(column).join('') +
    [[250, 620], [620, 1050], [1050, 1480], [1480, 1850]]
      .map(([a, b], j) => {
        const at = t => [a + (b - a) * t, 214 + Math.sin(t * Math.PI) * 66];
        return line('M' + [0, 0.25, 0.5, 0.75, 1].map(t => at(t).map(f).join(' ')).join('L'), '#3a0a3c', 4, 0.6) + each(11, i => bulb(...at((i + 0.5) / 11), 7, i + j));
      })
      .join('') +
    each(6, i => drape(i * 350)) +
    fill(box(0, 652, 2100, 248), lin(['#c8405a', '#6a1440'])) +
    each(3, q =>
      each(19, i => fill(`M${i * 120 + (q % 2) * 60} ${690 + q * 76 - 26}l46 26-46 26-46-26Z`, '#ffcf6a', 0.24 + q * 0.05)),
    ) +
    fill(box(0, 648, 2100, 7), '#ffcf6a') +
    glow(1050, 764, 700, '#ffe6b8', 0.45, 108)
  );
});

backdrop('stage-factory', 9, () => {
  const gear = (x, y, R, c, a = 0) =>
    put(each(12, i => `<g transform="rotate(${i * 30 + a})">${fill(box(-R * 0.13, -R * 1.18, R * 0.26, R * 0.4, 5), c)}</g>`) +
      fill(oval(0, 0, R), c) + fill(oval(0, 0, R * 0.62), mix(c, '#0c4058', 0.25)) + fill(oval(0, 0, R * 0.28), '#125a78'), x, y);
  const pipe = (d, w = 26) =>
    line(d, '#0e4a62', w + 10) + line(d, '#f0a04a', w) + `<g transform="translate(0 ${-w * 0.24})">${line(d, '#ffd08a', w * 0.2)}</g>`;
  const pane = x =>
    cut(box(x, 250, 210, 250, 16), '#0e4a62', { h: 6 }) +
    fill(box(x + 12, 262, 186, 226, 8), lin(['#ffe3a8', '#ff9fb0'])) +
    fill(`M${x + 12} 470q46-60 92-30t94-40v88h-186Z`, '#c86a9a', 0.55) +
    line(`M${x + 105} 262V488M${x + 12} 375H${x + 198}`, '#0e4a62', 10);
  return (
    fill(box(0, 0, 2100, 700), lin(['#125a78', '#2f9a9c'])) +
    each(15, i => line(`M${i * 150} 0V652`, '#0c4058', 4, 0.4)) +
    each(15, i => each(5, q => fill(oval(i * 150 + 12, 60 + q * 130, 4), '#0c4058', 0.6))) +
    gear(330, 190, 104, '#4fb8b4', 8) + gear(520, 96, 62, '#7fd6c8') + gear(1720, 230, 120, '#4fb8b4') + gear(1560, 90, 56, '#7fd6c8', 12) +
    gear(1930, 430, 70, '#6acac0', 6) + gear(120, 470, 80, '#6acac0') +
    gear(1050, 402, 92, '#4fb8b4', 6) + gear(962, 286, 48, '#f0b45a', 4) + gear(1150, 522, 50, '#7fd6c8', 10) +
    pane(690) + pane(1200) +
    pipe('M-20 560H560a40 40 0 0 0 40-40V-20') + pipe('M2120 520H1560a40 40 0 0 1-40-40V-20') + pipe('M600 150H1000V-20', 18) +
    glow(1050, 380, 700, '#fff0c0', 0.3, 300) +
    fill(box(0, 652, 2100, 248), lin(['#6fc0b8', '#1f6a7a'])) +
    each(3, q => each(24, i => (i + q) % 2 ? fill(`M${f(1050 + (i - 12) * (92 + q * 24))} ${652 + q * 83}h${92 + q * 24}L${f(1050 + (i - 11) * (116 + q * 24))} ${735 + q * 83}h${-(116 + q * 24)}Z`, '#ffffff', 0.13) : '')) +
    fill(box(0, 649, 2100, 5), '#d8fff4', 0.8) +
    glow(1050, 764, 700, '#fffbe0', 0.36, 108)
  );
});

// The edge of the little theatre.
write(app, 'curtain', lib.page(() => {
  const folds = [14, 38, 62];
  return (
    cut('M0 0H86C112 220 60 420 30 560 60 660 44 800 52 900H0Z', lin(['#7a1f86', '#b23aa6'], 0), { h: 10, dx: 4 }) +
    folds.map(q => line(`M${q} 0C${q + 18} 230 ${q - 18} 420 ${q * 0.3 + 4} 560 ${q * 0.7 + 6} 680 ${q * 0.55 + 4} 800 ${q * 0.6} 900`, '#5a1268', 7, 0.5)).join('') +
    fill('M0 548C22 556 36 556 46 548V580C36 590 22 590 0 584Z', '#FFD76A')
  );
}, { size: [140, 900] }));
write(app, 'footlight', lib.page(() => glow(49, 30, 48, '#FFE08A', 0.55, 34) + fill('M23 62a26 26 0 0 1 52 0Z', lin(['#fff3c8', '#ffcf7a'])), { size: [98, 62] }));

module.exports = { app, top, write, Bright, twinkle, bulb, shade, turned };
if (require.main === module) {
  require("./stages-things.js");
}
