// node draw/pieces/hall.js: the halls behind the puzzle, one for each department and one for events. Arches of light run towards the board.
const fs = require('fs'),
  { mix, f } = require('./lib.js');
function rnd(seed) {
  let s = seed >>> 0;
  return (a = 1, b) => {
    s = (s * 1664525 + 1013904223) >>> 0;
    const r = (s >>> 8) / 16777216;
    return b === undefined ? r * a : a + r * (b - a);
  };
}
const rep = (n, g) => Array.from({ length: n }, (_, i) => g(i)).join('');
function hall({ a, b, dark, mid, sticks, seed = 5 }) {
  const r = rnd(seed),
    X = 823;
  // doorways, the nearest last
  const door = i => {
    const k = 1 + i * 0.235 + i * i * 0.03,
      w = 432 * k,
      t = 470 - 350 * k,
      q = 150 * k;
    return `M${f(X - w)} 1000V${f(t + q)}Q${f(X - w)} ${f(t)} ${f(X - w + q)} ${f(t)}H${f(X + w - q)}Q${f(X + w)} ${f(t)} ${f(X + w)} ${f(t + q)}V1000`;
  };
  const arches = [0, 1, 2, 3, 4]
    .map(i => {
      const d = door(i),
        n = 4 + i * 2.3,
        o = [0.95, 0.85, 0.72, 0.6, 0.5][i];
      return `<path d="${d}" fill="none" stroke="${dark}" stroke-width="${f(46 + i * 24)}" opacity=".5"/><g opacity="${o}"><path d="${d}" fill="none" stroke="url(#neon)" stroke-width="${f(n * 4.4)}" filter="url(#s${i > 1 ? 2 : 1})" opacity=".75"/><path d="${d}" fill="none" stroke="url(#neon)" stroke-width="${f(n)}"/><path d="${d}" fill="none" stroke="#fff" stroke-width="${f(n * 0.34)}" opacity=".75"/></g>
 <path d="${d}" fill="none" stroke="${mix(a, '#ffffff', 0.5)}" stroke-width="${f(5 + i * 2)}" stroke-dasharray="0 ${f(34 + i * 12)}" stroke-linecap="round" opacity="${f(o * 0.55)}" transform="translate(${X} 470) scale(${f(1.085)}) translate(${-X} -470)"/>`;
    })
    .join('');
  return `<svg xmlns="http://www.w3.org/2000/svg" width="1600" height="900" viewBox="0 0 1600 900"><defs>
 <radialGradient id="bg" gradientUnits="userSpaceOnUse" cx="${X}" cy="470" r="980"><stop offset="0" stop-color="${mix(mid, '#ffffff', 0.08)}"/><stop offset=".5" stop-color="${mid}"/><stop offset="1" stop-color="${dark}"/></radialGradient>
 <linearGradient id="neon" gradientUnits="userSpaceOnUse" x1="0" y1="100" x2="1600" y2="800"><stop offset=".1" stop-color="${a}"/><stop offset=".9" stop-color="${b}"/></linearGradient>
 <linearGradient id="beam" x2="0" y2="1"><stop offset="0" stop-color="#fff" stop-opacity=".42"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient>
 <linearGradient id="floor" x2="0" y2="1"><stop offset="0" stop-color="${dark}" stop-opacity="0"/><stop offset="1" stop-color="${mix(dark, '#000010', 0.35)}" stop-opacity=".96"/></linearGradient>
 <filter id="s1" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="9"/></filter><filter id="s2" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="17"/></filter><filter id="s3" x="-40%" y="-40%" width="180%" height="180%"><feGaussianBlur stdDeviation="5"/></filter></defs>
 <rect width="1600" height="900" fill="url(#bg)"/>${arches}
 <g filter="url(#s2)" opacity=".55">${[
   [150, -26, a],
   [420, -9, b],
   [1230, 10, a],
   [1490, 25, b],
 ]
   .map(([x, t, c]) => `<path transform="translate(${x} -40) rotate(${t})" d="M-14 0H14L120 980H-120Z" fill="url(#beam)"/>`)
   .join('')}</g>
 ${rep(34, () => {
   const x = r(1600),
     y = r(40, 760),
     q = r(2, 7);
   return `<circle cx="${f(x)}" cy="${f(y)}" r="${f(q)}" fill="${[a, b, '#ffffff'][Math.floor(r(3))]}" opacity="${f(r(0.15, 0.5))}"/>`;
 })}
 <rect y="560" width="1600" height="340" fill="url(#floor)"/>
 ${rep(27, i => {
   const x = i * 62 + r(-12, 12),
     c = sticks[Math.floor(r(sticks.length))],
     t = r(-24, 24),
     y = r(800, 846);
   return `<g transform="translate(${f(x)} ${f(y)}) rotate(${f(t)})"><rect x="-9" y="-30" width="18" height="56" rx="9" fill="${c}" filter="url(#s3)" opacity=".7"/><rect x="-4.500" y="-26" width="9" height="48" rx="4.500" fill="${mix(c, '#ffffff', 0.25)}" opacity=".8"/></g>`;
 })}
 ${[0, 1]
   .map(
     j =>
       `<path d="M-20 920${rep(30, i => {
         const x = i * 58 + (j ? -30 : 0),
           y = (j ? 876 : 862) + r(-9, 9);
         return `L${f(x - 22)} ${f(y + 26)}Q${f(x - 22)} ${f(y - 14)} ${f(x)} ${f(y - 14)}Q${f(x + 22)} ${f(y - 14)} ${f(x + 22)} ${f(y + 26)}`;
       })}L1640 940H-20Z" fill="${j ? mix(dark, '#05050f', 0.55) : mix(dark, a, 0.1)}"/>`,
   )
   .join('')}</svg>`;
}

const halls = [
  {
    a: '#3E8BFF',
    b: '#FF5CF0',
    dark: '#0E0B2E',
    mid: '#2A1D6E',
    sticks: ['#3FB4FF', '#FF6BEF', '#9C7BFF', '#5FD9FF', '#FF9CF0', '#8A8CFF', '#ffffff'],
  },
  { a: '#3A7BFF', b: '#50E3FB', dark: '#061030', mid: '#16357E', sticks: ['#50D3FB', '#7FA8FF', '#ffffff'], seed: 3 },
  { a: '#2FD08A', b: '#FFD23E', dark: '#07201F', mid: '#125048', sticks: ['#5FE08A', '#FFE13E', '#ffffff'], seed: 9 },
  { a: '#FF5C6E', b: '#FF9CF2', dark: '#250820', mid: '#6B1A52', sticks: ['#FF7171', '#FFB8F9', '#ffffff'], seed: 7 },
  { a: '#FF8A3C', b: '#FFD65C', dark: '#240E18', mid: '#6A2A30', sticks: ['#FFB05C', '#FFE08A', '#ffffff'], seed: 11 },
  { a: '#8A5CFF', b: '#5CE0FF', dark: '#100A34', mid: '#38207E', sticks: ['#A98CFF', '#8AE8FF', '#ffffff'], seed: 13 },
  { a: '#FFC83C', b: '#FF6BEF', dark: '#1E0A30', mid: '#5A2070', sticks: ['#FFE08A', '#FF9CF0', '#ffffff'], seed: 15 },
];
halls.forEach((look, i) => fs.writeFileSync(`${__dirname}/../../places/puzzle_bg_${i + 1}.svg`, hall(look)));
