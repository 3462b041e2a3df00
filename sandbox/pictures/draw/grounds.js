// node draw/grounds.js [name ...]: places at night, out of focus, behind lists and forms; they ship with the app (content/pictures/backgrounds).
const fs = require('fs');
const path = require('path');
const { start, now, finish, all } = require('./land/pen.js');

const places = ['cafe', 'office', 'street', 'studio', 'wings', 'rooftop'].map(name => [name, './land/places/']);
places.push(['dressing', './land/grounds/']);
const names = process.argv.slice(2);
for (const [place, folder] of places.filter(([name]) => !names.length || names.includes(name))) {
  start('night');
  const night = finish(all(require(folder + place + '.js')(now())));
  const soft = night
    .replace('width="2100" height="1200"', 'width="640" height="366"')
    .replace('<defs>', '<defs><filter id="soft" x="0" y="0" width="1" height="1"><feGaussianBlur stdDeviation="7"/></filter>')
    .replace('</defs>\n', '</defs>\n<g filter="url(#soft)">')
    .replace('\n</svg>', '</g>\n</svg>');
  fs.writeFileSync(path.join(__dirname, `../../../content/pictures/backgrounds/${place}.svg`), soft);
}
