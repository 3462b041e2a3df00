// The characters of the cards in their clothes, for other pictures of the same card.
const fs = require('fs');
const path = require('path');
const kit = require('./kit.js');

let outfit = null;
const { figure, firstDay } = kit;
kit.figure = (name, o) => {
  outfit ??= { name, ...o };
  return figure(name, o);
};
kit.firstDay = (name, o) => {
  const who = kit.who(name);
  const sleeve = kit.sleeveOf(who);
  outfit ??= { name, wear: kit.uniform(who), ...o, left: { sleeve, ...o.left }, right: { sleeve, ...o.right } };
  return firstDay(name, o);
};

/// Gradients and shapes that a picture doesn't use are left out.
const pruned = svg => {
  const [, start, defs, rest] = svg.match(/^([^]*?<defs>)([^]*?)(<\/defs>[^]*)$/);
  const parts = defs.match(/<(\w+) id="[^]*?<\/\1>(?=<\w+ id=|$)|<\w+ id="[^>]*\/>/g) || [];
  const idOf = part => part.match(/ id="([^"]*)"/)[1];
  const uses = text => [...text.matchAll(/(?:url\(|href=")#([^")]+)/g)].map(match => match[1]);
  const used = new Set(uses(rest));
  for (let size = -1; size !== used.size;) {
    size = used.size;
    parts.filter(part => used.has(idOf(part))).forEach(part => uses(part).forEach(id => used.add(id)));
  }
  return start + parts.filter(part => used.has(idOf(part))).join('') + rest;
};

/// Draws a picture for each card: `draw(outfit, number)` gets what the card's own picture told `figure`, and the character's name.
exports.forEachCard = (wanted, size, draw, save) => {
  for (const file of fs.readdirSync(path.join(__dirname, 'cards'))) {
    const number = parseInt(file);
    if (wanted.length && !wanted.includes(String(number))) continue;
    const card = require('./cards/' + file);
    outfit = null;
    // The clothes' patterns belong to the page on which the card was drawn.
    const svg = kit.page(() => (card.draw(), draw(outfit, number)), { shade: card.shade, size });
    save(number, pruned(svg));
  }
};
