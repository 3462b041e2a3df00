// What is drawn elsewhere, for other pictures.
const fs = require('fs');
const path = require('path');
const { cut, lin, oval } = require('./kit.js');

const read = file => fs.readFileSync(path.join(__dirname, file), 'utf8');
const folders = ['items', 'pieces', 'badges'];
let copies = 0;
/// An item, a piece or a badge by its name, or one of the app's icons ("app/NAME"): a drawing inside another one, with its middle at (0, 0) and so wide.
const thing = (name, width) => {
  if (name.startsWith('app/')) {
    const [, look, shapes] = read(`../../../content/pictures/icons/${name.slice(4)}.svg`).match(/viewBox="[^"]*"([^>]*)>([^]*)<\/svg>/);
    const disc = cut(oval(0, 0, width * 0.42), lin(['#a98cff', '#6f59f0']), { h: 5 });
    return disc + `<g transform="scale(${width / 96}) translate(-24 -24)"${look}>${shapes}</g>`;
  }
  const folder = folders.find(each => fs.existsSync(path.join(__dirname, '..', each, name + '.svg')));
  const [, box, shapes] = read(`../${folder}/${name}.svg`).match(/viewBox="([^"]*)"[^>]*>([^]*)<\/svg>/);
  const [x, y, w, h] = box.split(' ').map(Number);
  const own = `t${copies++}-`;
  const k = width / Math.max(w, h);
  return `<g transform="scale(${k}) translate(${-x - w / 2} ${-y - h / 2})">${shapes.replace(/(\bid="|url\(#|href="#)/g, `$1${own}`)}</g>`;
};
/// For a new picture: copies are numbered in each.
thing.start = () => (copies = 0);
module.exports = thing;
