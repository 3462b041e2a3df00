// node draw/films.js [name ...]: what bursts out of the dark in the films of a draw, 1680 x 960. The ball opens, and its rarity rises; then
// a department comes to greet whoever drew one of its people.
const fs = require('fs');
const path = require('path');
const { page } = require('./outfits.js');
const { box, cut, each, fill, glow, lin, line, mix, oval, put, radial, rays, scatter, spark, star } = require('./kit.js');

const size = [1680, 960];
const [X, Y] = [840, 370]; // Where the spark gathers before.

const burst = ([deep, main, pale], n) =>
  fill(box(0, Y - 590, 1680, 1180), radial([pale, [main, 1, 0.42], [mix(main, deep, 0.7), 1, 0.8], deep])) +
  rays(X, Y, 1300, n, pale, 0.36, 4, 0.42) +
  glow(X, Y, 620, pale, 1) +
  glow(X, Y, 330, '#ffffff', 1) +
  scatter(26, [120, 60, 1440, 620], [[X, Y, 420, 250]], (x, y, i) => fill(spark(x, y, 20 + (i % 4) * 9), '#ffffff', 0.95));

/// Between the letters nothing shines through their edges.
const lettered = (words, y, tall, [deep, main, pale]) => {
  const dark = mix(deep, '#14102e', 0.35);
  const wide = (words.length - 1) * tall;
  const text = (edge, color) =>
    `<text x="${X}" y="${y}" font-family="Noto Sans CJK JP" font-weight="900" font-size="${tall}" text-anchor="middle" fill="${color}" ${edge}>${words}</text>`;
  return (
    text(`stroke="#ffffff" stroke-width="${tall * 0.24}" stroke-linejoin="round"`, '#ffffff') +
    text(`stroke="${dark}" stroke-width="${tall * 0.14}" stroke-linejoin="round"`, dark) +
    fill(box(X - wide / 2, y - tall * 0.74, wide, tall * 0.72), dark) +
    text('', lin(['#ffffff', [pale, 1, 0.45], mix(main, '#ffffff', 0.25)]))
  );
};

const moves = ['Wave 0.5', 'Dance_Loop 0.5', 'Result_Loop 0.75', 'Laugh 0.3'];
const department = (words, people, colors) => () =>
  burst(colors, 20) +
  lettered(words, 360, 200, colors) +
  people
    .map((id, i) => {
      const x = X + (i - (people.length - 1) / 2) * 270;
      return (
        fill(oval(x, 838, 104, 18), '#14102e', 0.35) +
        put(`<image href="small:${id}_1 ${moves[i]}" x="-176" y="-182" width="352" height="440"/>`, x, 838 - 258 * 1.08, 1.08)
      );
    })
    .join('');

/// A star of folded paper, its left halves in the light.
const folded = (x, y, R, [light, main, deep], turn = 0) =>
  put(
    line(star(0, 0, R), '#ffffff', R * 0.2) +
      cut(star(0, 0, R), lin([light, main, deep]), { h: 10 }) +
      each(5, i => {
        const [a, b] = [(-90 + i * 72) * (Math.PI / 180), (-54 + i * 72) * (Math.PI / 180)];
        return fill(`M0 0L${Math.cos(a) * R} ${Math.sin(a) * R}L${Math.cos(b) * R * 0.46} ${Math.sin(b) * R * 0.46}Z`, deep, 0.35);
      }),
    x,
    y,
    1,
    turn,
  );
const crown = (x, y, k) => {
  const shape = 'M-210 110L-250 -90L-120 -10L0 -170L120 -10L250 -90L210 110Z';
  return put(
    line(shape, '#ffffff', 44) +
      cut(shape, lin(['#fff8c8', ['#ffce4a', 1, 0.5], '#f0862c']), { h: 12 }) +
      fill('M0 -170L0 110H-210L-250 -90L-120 -10Z', '#ffffff', 0.25) +
      cut('M-214 126H214V168H-214Z', lin(['#ffe08a', '#e8862c']), { h: 8 }) +
      [
        [-250, -104, 24],
        [0, -188, 30],
        [250, -104, 24],
      ]
        .map(([u, v, r]) => cut(oval(u, v, r), '#ff6ad8', { h: 4 }) + fill(oval(u - r / 3, v - r / 3, r / 3), '#ffffff', 0.9))
        .join('') +
      folded(0, 32, 58, ['#ffffff', '#ffd0f4', '#ff6ad8']),
    x,
    y,
    k,
  );
};
/// The ball's lower half before the player, its lid flying off.
const ball = () =>
  put(
    fill('M-238 0A238 238 0 0 0 238 0Z', '#241046') +
      fill('M-224 0A224 224 0 0 0 224 0Z', lin(['#ff8adc', ['#ee4cc0', 1, 0.4], '#6a1c9c'])) +
      fill('M-186 40C-164 130 -100 186 -30 204C-90 160 -128 108 -140 40Z', '#ffffff', 0.5) +
      fill(oval(0, 0, 238, 52), '#241046') +
      fill(oval(0, 0, 218, 42), lin(['#ffffff', '#ffe9a8'])),
    X,
    650,
    0.8,
  ) +
  put(
    fill('M-238 0A238 238 0 0 1 238 0Z', '#241046') +
      fill('M-224 -4A224 224 0 0 1 224 -4Z', lin(['#f4ecff', ['#c0a4ff', 1, 0.55], '#7a58e0'])) +
      fill('M-190 -26C-184 -112 -120 -176 -46 -192C-104 -150 -142 -98 -150 -26Z', '#ffffff', 0.85) +
      fill(oval(0, 0, 238, 40), '#241046') +
      fill(oval(0, 4, 216, 28), '#5a3ab0'),
    1330,
    330,
    0.8,
    38,
  );
const gold = ['#fff8c8', '#ffce4a', '#f0862c'];
const silver = ['#ffffff', '#b8ccff', '#6a84e8'];
const rarity = (colors, n, treasure) => () => burst(colors, n) + ball() + glow(X, 610, 290, '#fff6d0', 0.9, 130) + treasure();

const films = {
  mov_gacha_r: rarity(['#1c2a7a', '#4a6af0', '#c8d8ff'], 18, () => folded(X, Y, 210, silver, -8)),
  mov_gacha_sr: rarity(
    ['#6a3208', '#f0982c', '#ffe9a8'],
    22,
    () => folded(530, 430, 112, gold, -18) + folded(1130, 470, 112, gold, 18) + folded(X, Y - 10, 220, gold, -6),
  ),
  mov_gacha_ssr: rarity(['#5a0f6a', '#e83cc0', '#ffd0f8'], 26, () => crown(X, Y + 10, 1)),
  mov_gacha_special: rarity(
    ['#2a1a8a', '#9a4af8', '#d0f0ff'],
    30,
    () => folded(490, 420, 112, silver, -18) + folded(1180, 470, 112, ['#ffffff', '#ffb0ec', '#e84cc0'], 18) + crown(X, Y, 1.08),
  ),
  mov_gacha_group_mainoffce: department('本部', [2, 1, 3], ['#0f3f78', '#2384de', '#cfe6ff']),
  mov_gacha_group_simulation: department('演算課', [5, 6, 7, 8], ['#8a2f62', '#f17eb3', '#ffdcec']),
  mov_gacha_group_administrative: department('総務課', [9, 10, 11], ['#7a5510', '#e0a82b', '#fff0c4']),
  mov_gacha_group_watchdog: department('監査課', [12, 13, 14, 15], ['#5c1414', '#d83c3c', '#ffd2d2']),
  mov_gacha_group_nagotiation: department('渉外課', [16, 17, 18], ['#4a0d5c', '#9a21b1', '#f4d2ff']),
  mov_gacha_group_st: department('特務課', [4, 19, 20, 21], ['#2c5414', '#6baa3d', '#e2f6c8']),
};
const wanted = process.argv.slice(2);
for (const [name, draw] of Object.entries(films)) {
  if (!wanted.length || wanted.includes(name))
    fs.writeFileSync(path.join(__dirname, `../films/${name}.svg`), page(draw, { shade: '#2a1040', size }));
}
