// What is drawn elsewhere, for other pictures.
const fs = require('fs');
const path = require('path');
const { cut, lin, oval } = require('./kit.js');

const read = file => fs.readFileSync(path.join(__dirname, file), 'utf8');
const folders = ['items', 'pieces', 'badges'];
let copies = 0;
/// Any drawing inside another one, with its middle at (0, 0) and so wide.
const inlay = (file, width) => {
  const text = read(file);
  const [head] = text.match(/<svg[^>]*>/);
  const [x, y, w, h] = (
    head.match(/viewBox="([^"]*)"/)?.[1] || `0 0 ${head.match(/ width="([^"]*)"/)[1]} ${head.match(/ height="([^"]*)"/)[1]}`
  )
    .split(' ')
    .map(Number);
  const own = `t${copies++}-`;
  const shapes = text.slice(text.indexOf(head) + head.length, text.lastIndexOf('</svg>')).replace(/(\bid="|url\(#|href="#)/g, `$1${own}`);
  return `<g transform="scale(${width / Math.max(w, h)}) translate(${-x - w / 2} ${-y - h / 2})">${shapes}</g>`;
};
/// An item, a piece or a badge by its name, or one of the app's icons ("app/NAME").
const thing = (name, width) => {
  if (name.startsWith('app/')) {
    const [, look, shapes] = read(`../../../content/pictures/icons/${name.slice(4)}.svg`).match(/viewBox="[^"]*"([^>]*)>([^]*)<\/svg>/);
    const disc = cut(oval(0, 0, width * 0.42), lin(['#a98cff', '#6f59f0']), { h: 5 });
    return disc + `<g transform="scale(${width / 96}) translate(-24 -24)"${look}>${shapes}</g>`;
  }
  const folder = folders.find(each => fs.existsSync(path.join(__dirname, '..', each, name + '.svg')));
  return inlay(`../${folder}/${name}.svg`, width);
};
/// For a new picture: copies are numbered in each.
thing.start = () => (copies = 0);
thing.inlay = inlay;
module.exports = thing;
