// node draw/ranks.js: the letters that a play ends with, 420 x 430, and the lights round a player's new rank, 460 x 460; they ship
// with the app.
const fs = require('fs');
const path = require('path');
const { cut, fill, lin, line, oval, page, rad, S } = require('./kit.js');

// From above to below, and the line inside; how wide the white edge and that line are. The edge fills what lies between strokes.
const looks = {
  SS: ['#ffffff', '#e8b8ff', '#7ab8ff', '#8a5cff'],
  S: ['#fffbe0', '#ffdf7a', '#ff9a4a', '#f07a2a', 56],
  A: ['#fff0f6', '#ffa0c4', '#ff5c94', '#e0306c'],
  B: ['#f4ffe8', '#b0f09a', '#58d46a', '#2fa850', 60],
  C: ['#f0fdff', '#a0e8ff', '#3fc0ec', '#1a90c8'],
  D: ['#f4f6ff', '#b8c8ff', '#7a94ff', '#4a64e0'],
  E: ['#f4f3f9', '#c2c1d6', '#8d8bab', '#5f5c86', 54, 8],
};
for (const [rank, [top, upper, lower, inner, edge = 44, thin = 14]] of Object.entries(looks)) {
  const word = (look, dy = 0) =>
    `<text x="210" y="${342 + dy}" font-family="Inter" font-weight="900" font-size="${rank.length > 1 ? 272 : 372}" letter-spacing="${rank.length > 1 ? -26 : 0}" text-anchor="middle" stroke-linejoin="round" ${look}>${rank}</text>`;
  const paint = () =>
    word(`fill="#2a0c40" fill-opacity=".35" stroke="#2a0c40" stroke-opacity=".35" stroke-width="${edge}"`, 14) +
    word(`fill="#ffffff" stroke="#ffffff" stroke-width="${edge}"`) +
    word(`fill="${inner}" stroke="${inner}" stroke-width="${thin}"`) +
    word(`fill="${lin([top, [upper, 1, 0.45], lower])}"`);
  const svg = page(paint, { size: [420, 430] });
  fs.writeFileSync(path.join(__dirname, `../../../content/pictures/ranks/result-${rank.toLowerCase()}.svg`), svg);
}

/// How far the edge is from the middle, at an angle from the top; somebody stands there. Lights follow it.
const frames = {
  reel: { edge: () => 184, lights: 20, colors: ['#4fa8ff', '#9c6bff', '#ff5fe0'] },
  flower: { edge: angle => 184 + 9 * Math.cos(rad(angle * 10)), lights: 20, colors: ['#ffd24a', '#ff8a5c', '#ff5f9e'] },
  gem: {
    edge: angle => 180 / Math.cos(rad(((angle + 390) % 60) - 30)),
    lights: 18,
    colors: ['#5affd8', '#3fa8f0', '#7a6bff'],
  },
  star: { edge: angle => 180 + 19 * (1 - Math.abs(((angle + 396) % 72) - 36) / 18), lights: 20, colors: ['#ff9ad8', '#b06bff', '#4f7cff'] },
};
for (const [name, { edge, lights, colors }] of Object.entries(frames)) {
  const at = (angle, r) => [Math.sin(rad(angle)) * r, -Math.cos(rad(angle)) * r];
  const shape = S(Array.from({ length: 120 }, (_, i) => at(i * 3, edge(i * 3))), true);
  const bulb = i => {
    const angle = (i * 360) / lights;
    const [x, y] = at(angle, (edge(angle) + 144) / 2);
    return fill(oval(x, y, 15), '#ffe9a0', 0.45) + fill(oval(x, y, 9), '#ffe08a') + fill(oval(x - 2, y - 2, 5), '#fffbe2');
  };
  const paint = () =>
    '<g transform="translate(230 230)">' +
    line(shape, '#ffc4f4', 34, 0.2) +
    line(shape, '#ffd8f8', 22, 0.3) +
    line(shape, '#ffffff', 14) +
    fill(shape, lin(colors, -45)) +
    Array.from({ length: lights }, (_, i) => bulb(i)).join('') +
    fill(oval(0, 0, 144), '#ffffff') +
    cut(oval(0, 0, 138), lin(['#5a46d0', '#1e1a55']), { h: 0, rim: 0 }) +
    '</g>';
  fs.writeFileSync(path.join(__dirname, `../../../content/pictures/ranks/${name}.svg`), page(paint, { size: [460, 460] }));
}
