// node draw/make.js [cards|jackets|banners|logos] [number or name ...]: draws all pictures, those of a kind, or single ones.
const fs = require('fs');
const path = require('path');
const { page } = require('./lib.js');

const campaign = { gacha: n => `gacha${n}_banner`, event: n => `event${n}_home_banner`, campaign: n => `camp${n}_home_banner` };
const kinds = {
  cards: { size: [2100, 1200], named: n => `card_illust_${parseInt(n)}` },
  jackets: { size: [600, 600], named: n => `jacket_${parseInt(n)}` },
  banners: { size: [900, 360], named: n => campaign[n.split('-')[0]](n.split('-')[1]) },
  logos: { size: [800, 400], named: n => `event${n.split('-')[1]}_logo` },
};

const args = process.argv.slice(2);
const chosen = args[0] in kinds ? [args.shift()] : Object.keys(kinds);
const isWanted = name => !args.length || args.some(arg => arg === name || arg === String(parseInt(name)));
for (const kind of chosen) {
  const { size, named } = kinds[kind];
  const sources = path.join(__dirname, kind);
  for (const name of fs.readdirSync(sources).map(file => path.parse(file).name)) {
    if (!isWanted(name)) continue;
    const { draw, shade, title } = require(path.join(sources, name));
    const svg = page(draw, { shade, size });
    fs.writeFileSync(path.join(__dirname, '..', kind, named(name) + '.svg'), svg);
    console.log(`${named(name)} ${title}`);
  }
}
