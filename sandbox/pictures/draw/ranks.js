// node draw/ranks.js: the letters that a play ends with, 420 x 430; they ship with the app.
const fs = require('fs');
const path = require('path');
const { lin, page } = require('./kit.js');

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
