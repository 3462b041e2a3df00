// Who is who, and how everybody looks: the same that the game's models are made from.
const fs = require('fs');
const path = require('path');
const { mix } = require('./lib.js');

const text = fs.readFileSync(path.join(__dirname, '../../../tools/cast/people.txt'), 'utf8');
const [shapes, ...blocks] = text.replace(/^R"\(|\)"\s*$/g, '').split('\n\n');
const shared = Object.fromEntries(shapes.split('\n').map(line => line.split(/ (.*)/)));
exports.shapeOf = name => shared['@' + name];
const people = blocks.map(block => {
  const [name, ...lines] = block.trim().split(/\n\s*/);
  const person = Object.fromEntries(lines.map(line => line.split(/ (.*)/)));
  return { name, ...Object.fromEntries(Object.entries(person).map(([key, value]) => [key, shared[value] || value])) };
});

/// The points of each line of a path.
const linesOf = path =>
  path
    .split('M')
    .slice(1)
    .map(line => [...line.matchAll(/(-?[\d.]+) (-?[\d.]+)/g)].map(([, x, y]) => [+x, +y]));

exports.names = people.map(({ name }) => name);
exports.person = id => {
  const { name, theme, skin, hair, eyes, lids, jaw, brows, nose, mouth, dots, tilt, build, below, wears, ...hairdo } = people[id - 1];
  const [red, , blue] = [1, 3, 5].map(at => parseInt(hair.slice(at, at + 2), 16));
  const dusk = red > blue + 76 ? '#6a1a30' : '#2a1048'; // What a colour becomes in the shade: yellow would turn grey in blue.
  return {
    id,
    name,
    theme,
    skin,
    hair,
    eyes,
    lids: linesOf(lids),
    jaw: linesOf(jaw)[0],
    brows: linesOf(brows)[0],
    nose,
    mouth: +mouth,
    dots: dots ? linesOf(dots).flat() : [],
    hairdo,
    below,
    tilt: +tilt,
    build: +build || 1,
    broad: below === 'trousers', // Shoulders and neck a little wider.
    wears: wears === 'none' ? '' : wears,
    skinShade: mix(skin, '#b4506a', 0.34),
    skinLight: mix(skin, '#fff2dc', 0.6),
    skinLine: mix(skin, '#8a3048', 0.52),
    hairDark: mix(hair, dusk, 0.42),
    hairLight: mix(hair, '#fff4e0', 0.36),
    hairLine: mix(hair, dusk, 0.64),
  };
};
