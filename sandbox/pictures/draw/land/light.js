// The three hours. A place is drawn once; these values make it day, evening or night.
const hours = {
  day: {
    sky: ['#5a86f2', '#93b9ff', '#cfdfff', '#fff0ec'], // from the zenith to the horizon
    disc: ['#fffdf2', '#fff3d6'], // the sun, later the moon: middle and edge
    sunk: 0, // how far it has sunk, in its own radius
    cloud: ['#ffffff', '#dde5ff'],
    stars: 0,
    light: [1.02, 1, 0.98], // what falls on everything: red, green, blue
    leaves: [1, 1, 1], // what falls on green things
    fill: ['#8f86e0', 0.06], // what shadows are filled with, and how much
    far: '#bccbff', // what distance makes of every colour
    vivid: 1.08, // how strong colours are
    dark: '#3b2f86', // soft shadows, corners
    veil: 0.38, // how dark the corners are
    lamps: 0, // how bright lamps are
    panes: ['#dcecff', '#a9c6f8'], // windows of houses: lit ones, dark ones
    lit: 0.25, // share of lit windows
    ray: ['#fffbe8', 0.5], // light that falls through windows, and how strong
    clock: [10, 9],
  },
  evening: {
    sky: ['#4a3aa8', '#a45cc4', '#ff8f9f', '#ffd49a'],
    disc: ['#fff2c4', '#ffc27a'],
    sunk: 0.4,
    cloud: ['#ffc0b4', '#e88bb8'],
    stars: 0.25,
    light: [0.93, 0.73, 0.9],
    leaves: [0.62, 0.72, 1],
    fill: ['#7a45b0', 0.16],
    far: '#d184c8',
    vivid: 1.12,
    dark: '#3a1a66',
    veil: 0.8,
    lamps: 0.55,
    panes: ['#ffe3a0', '#8f5bb0'],
    lit: 0.25,
    ray: ['#ffb25e', 0.6],
    clock: [17, 42],
  },
  night: {
    sky: ['#100d38', '#2a2072', '#6a3fa6', '#dd7fb8'],
    disc: ['#fff8ee', '#f6cfe0'],
    sunk: 0,
    cloud: ['#5a3f9e', '#44308a'],
    stars: 1,
    light: [0.46, 0.4, 0.74],
    leaves: [0.36, 0.52, 0.8],
    fill: ['#241a66', 0.3],
    far: '#6a479f',
    vivid: 1.3,
    dark: '#0d0830',
    veil: 1,
    lamps: 1,
    panes: ['#ffd98a', '#2c2268'],
    lit: 0.34,
    ray: ['#b9a2ff', 0.22],
    clock: [21, 48],
  },
};
const warm = [1.06, 0.9, 0.74]; // what a lamp throws on paper

const parse = hex => [1, 3, 5].map(i => parseInt(hex.slice(i, i + 2), 16));
const print = rgb =>
  '#' +
  rgb
    .map(v =>
      Math.max(0, Math.min(255, Math.round(v)))
        .toString(16)
        .padStart(2, '0'),
    )
    .join('');
const blend = (a, b, k) => a.map((v, i) => v + (b[i] - v) * k);
const mix = (a, b, k) => print(blend(parse(a), parse(b), k));

// What the hour makes of a paper's colour: `near` a lamp (0 to 1), `far` away in the haze (0 to 1).
function tint(hour, hex, near, far) {
  const [r, g, b] = parse(hex);
  const lamp = near * hour.lamps;
  const green = Math.max(0, Math.min(1, (g - (r + b) / 2) / 50));
  const light = blend(blend(hour.light, hour.leaves, green), warm, lamp);
  const filled = blend([r * light[0], g * light[1], b * light[2]], parse(hour.fill[0]), hour.fill[1] * (1 - lamp * 0.8));
  const seen = blend(filled, parse(hour.far), far);
  const grey = (seen[0] + seen[1] + seen[2]) / 3;
  return print(seen.map(v => grey + (v - grey) * hour.vivid));
}

module.exports = { hours, mix, tint };
