// node draw/land/make.js [name ...]: draws the places by day, in the evening and at night.
const fs = require('fs');
const path = require('path');
const { start, now, finish, all } = require('./pen.js');

const names = process.argv.slice(2);
for (const file of fs.readdirSync(path.join(__dirname, 'places'))) {
  const name = path.parse(file).name;
  if (names.length && !names.includes(name)) continue;
  const draw = require('./places/' + file);
  for (const hour of ['day', 'evening', 'night']) {
    start(hour);
    const ending = { day: 'm', evening: 'e', night: 'n' }[hour];
    fs.writeFileSync(path.join(__dirname, '../../places', `bg_${name}_${ending}.svg`), finish(all(draw(now()))));
  }
}
