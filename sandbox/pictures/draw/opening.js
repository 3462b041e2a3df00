// node draw/opening.js: who appears in the opening, two by two, 1280 x 720; it ships with the app (content/movies).
const fs = require('fs');
const path = require('path');
const { dressed, page } = require('./outfits.js');
const { P, clip, each, fade, fill, glow, lin, line, mix, rays, rimmed, scatter, spark, star, who } = require('./kit.js');

// Name, card, and what they do; the second stands on the right.
const shots = [
  [
    ['akane', 1, { roll: -5, head: { yaw: 0.3, mouth: 'laugh', brows: 'up' } }],
    ['midori', 2, { roll: 4, head: { yaw: -0.3, mouth: 'smirk', brows: 'firm' } }],
  ],
  [
    ['kohaku', 3, { roll: 6, head: { yaw: 0.25, mouth: 'grin' } }],
    ['momoka', 4, { roll: -6, head: { yaw: -0.3, eyes: 'wink', mouth: 'laugh', brows: 'up' } }],
  ],
  [
    ['haruto', 13, { roll: -6, head: { yaw: 0.3, mouth: 'laugh', brows: 'firm' } }],
    ['kanata', 20, { roll: 4, head: { yaw: -0.25, mouth: 'smile' } }],
  ],
];
const word = (name, x, y, anchor, color) =>
  [
    ['stroke="#14102e" stroke-width="18" stroke-linejoin="round"', '#14102e'],
    ['', color],
  ]
    .map(
      ([edge, fill]) =>
        `<text x="${x}" y="${y}" font-family="Inter" font-weight="900" font-style="italic" font-size="104" text-anchor="${anchor}" fill="${fill}" ${edge}>${name.toUpperCase()}</text>`,
    )
    .join('');

shots.forEach((pair, i) => {
  const paint = () =>
    pair
      .map(([name, card, pose], j) => {
        const { theme } = who(name);
        const half = P(j ? [[720, -10], [1290, -10], [1290, 730], [560, 730]] : [[-10, -10], [720, -10], [560, 730], [-10, 730]]); // prettier-ignore
        const x = j ? 960 : 320;
        return clip(
          half,
          fill(half, lin([mix(theme, '#ffffff', 0.25), mix(theme, '#1a0c4c', 0.5)], j ? 110 : 70)) +
            rays(x, 300, 900, 18, '#ffffff', 0.13, i * 7 + j * 9, 0.45) +
            glow(x, 300, 420, '#fff6e0', 0.75) +
            each(3, k => line(`M${x - 420} ${120 + k * 250}L${x + 420} ${20 + k * 250}`, '#ffffff', 3, 0.25)) +
            scatter(16, [x - 320, 20, 640, 420], [[x, 290, 190, 240]], (u, v, k) =>
              fill(k % 3 ? spark(u, v, 16) : star(u, v, 13), '#ffffff', 0.85),
            ) +
            rimmed(['#ffffff', 3, -4], () => dressed(card, { at: [x, 310], k: 1.24, ...pose })) +
            fill(half, lin([...fade('#14102e', 0, 0), ['#14102e', 0.7]])),
        );
      })
      .join('') +
    line('M720 -10L560 730', '#ffffff', 12) +
    word(pair[0][0], 40, 672, 'start', '#ffffff') +
    word(pair[1][0], 1240, 672, 'end', '#ffffff');
  fs.writeFileSync(
    path.join(__dirname, `../../../content/movies/opening-cast-${i + 1}.svg`),
    page(paint, { shade: '#14102e', size: [1280, 720] }),
  );
});
