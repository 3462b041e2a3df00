// node draw/sheet.js OUT.png FOLDER [columns [width]]: all pictures of a folder on one, to be looked at side by side. Run it where
// the build folder lies.
const fs = require('fs');
const path = require('path');
const { execFileSync } = require('child_process');

const [out, folder, columns = 5, width = 360] = process.argv.slice(2);
const root = path.join(__dirname, '..');
const inner = file => fs.readFileSync(path.join(root, folder, file), 'utf8').match(/<svg[^>]*width="([\d.]+)" height="([\d.]+)"/);
const byNumber = (a, b) => a.localeCompare(b, 'en', { numeric: true });
const files = fs
  .readdirSync(path.join(root, folder))
  .filter(file => file.endsWith('.svg'))
  .sort(byNumber);

let x = 0;
let y = 0;
let rowHeight = 0;
let all = '';
files.forEach((file, i) => {
  const [, w, h] = inner(file);
  const height = (width * h) / w;
  all += `<image href="${folder}/${file}" x="${x + 5}" y="${y + 5}" width="${width - 10}" height="${height - 10}"/>
    <text x="${x + 8}" y="${y + height + 12}" font-family="Inter" font-size="14" fill="#d5d5ff">${path.parse(file).name}</text>`;
  rowHeight = Math.max(rowHeight, height + 20);
  x += +width;
  if (i % columns == columns - 1 || i == files.length - 1) {
    x = 0;
    y += rowHeight;
    rowHeight = 0;
  }
});
const sheet = path.join(root, 'sheet.svg');
fs.writeFileSync(
  sheet,
  `<svg xmlns="http://www.w3.org/2000/svg" width="${columns * width}" height="${y}"><rect width="100%" height="100%" fill="#14142b"/>${all}</svg>`,
);
try {
  execFileSync('build/tools/pictures/pictures', [sheet, out], { stdio: 'inherit' });
} finally {
  fs.unlinkSync(sheet);
}
