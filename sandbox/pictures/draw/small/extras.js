// node draw/small/extras.js: people in stories who have no model of their own.
const fs = require('fs');
const path = require('path');

const write = (name, svg) => fs.writeFileSync(path.join(__dirname, `../../people/${name}.svg`), svg);

// Guests are shapes in the dark of the hall: what is on their heads tells who they are.
const guests = {
  baker: '<path d="M238 190C150 190 150 80 235 92C245 20 375 20 385 92C470 80 470 190 382 190L376 250H244Z"/>',
  cleaner: '<path d="M222 236C222 120 398 120 398 236L470 252C478 270 470 280 450 280H222Z"/>',
};
for (const [name, hat] of Object.entries(guests))
  write(
    `mob_${name}`,
    `<svg xmlns="http://www.w3.org/2000/svg" width="620" height="820" viewBox="0 0 620 820"><defs>` +
      `<linearGradient id="a" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#6C6F9E"/><stop offset="1" stop-color="#34375F"/></linearGradient>` +
      `<linearGradient id="b" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#A5A8D8"/><stop offset="1" stop-color="#5D6094"/></linearGradient></defs>` +
      `<path d="M40 820C40 610 130 540 250 520V440H370V520C490 540 580 610 580 820Z" fill="url(#a)"/>` +
      `<path d="M250 520C270 590 350 590 370 520L356 470H264Z" fill="#8386B8"/>` +
      `<path d="M222 250C214 400 250 470 310 470S406 400 398 250Z" fill="url(#b)"/><g fill="#C9CBEE">${hat}</g></svg>`,
  );
