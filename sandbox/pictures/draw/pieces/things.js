// Everything on the board that isn't a sweet. The same hand: dark seam, thick side, planes, one light from above.
const { f, mix, soft, ring, twinkle, id, at } = require('./lib.js');
const grad = (k, stops, x2 = 0, y2 = 1) =>
  `<linearGradient id="${k}" x2="${x2}" y2="${y2}">${stops
    .map((s, i) => {
      const [c, o] = Array.isArray(s) ? s : [s, i / (stops.length - 1)];
      return `<stop offset="${f(o)}" stop-color="${c}"/>`;
    })
    .join('')}</linearGradient>`;
const shadow = (d, w = 8) =>
  `<path d="${d}" transform="translate(0 9)" fill="#07071c" stroke="#07071c" stroke-width="${w}" stroke-linejoin="round" opacity=".4"/>`;
const seam = (d, c, side) =>
  `<path d="${d}" transform="translate(0 5)" fill="${c}" stroke="${c}" stroke-width="6" stroke-linejoin="round"/><path d="${d}" fill="${c}" stroke="${c}" stroke-width="6" stroke-linejoin="round"/>${side ? `<path d="${d}" transform="translate(0 5)" fill="${side}"/>` : ''}`;
const box = (x, y, w, h, r) =>
  `M${x + r} ${y}H${x + w - r}Q${x + w} ${y} ${x + w} ${y + r}V${y + h - r}Q${x + w} ${y + h} ${x + w - r} ${y + h}H${x + r}Q${x} ${y + h} ${x} ${y + h - r}V${y + r}Q${x} ${y} ${x + r} ${y}Z`;
const circle = (x, y, r) => `M${x - r} ${y}A${r} ${r} 0 0 1 ${x + r} ${y}A${r} ${r} 0 0 1 ${x - r} ${y}Z`;
const T = {};

// Clapping hands, with one, two or three stars for the times they clap. Fingers are thick lines that melt into the palm.
const FINGERS = [
  ['M-14 0L-23-25', 14.5],
  ['M-4.500-4L-8-35', 14.5],
  ['M6-4L8-35', 14.5],
  ['M15.500 0L23-24', 14],
  ['M-12 15Q-28 12-36-5', 15], // The thumb.
];
const PALM = 'M-18-3Q0-12 20-3Q21 16 13 22Q2 28-7 24Q-17 19-18-3Z';
function hand(paint, s, e, turn) {
  const whole = (c, more) =>
    FINGERS.map(([d, w]) => `<path d="${d}" stroke="${c}" stroke-width="${f(w + more)}"/>`).join('') +
    `<path d="${PALM}" fill="${c}" stroke="${c}" stroke-width="${f(more + 3.4)}"/>`;
  // The thick side lies below, however the hand is turned.
  const a = (turn * Math.PI) / 180,
    side = `translate(${f(4.5 * Math.sin(a))} ${f(4.5 * Math.cos(a))})`;
  return `<g transform="rotate(${turn})" fill="none" stroke-linecap="round" stroke-linejoin="round">${whole(s, 6)}<g transform="${side}">${whole(s, 6)}${whole(e, 0)}</g>${whole('#fff', 0)}${whole(paint, -3.4)}<path d="M-9.500-5L-13-16M.5-7V-19M11-5L14.500-16" stroke="${s}" stroke-width="2.800" opacity=".5"/></g>`;
}
T.clap = n => {
  const k = id(),
    [a, b, s, e] = [
      ['#FFFFFF', '#94B8E4', '#2A4470', '#4C73A8'],
      ['#FFF0A8', '#F7A436', '#7A3E0C', '#C8741E'],
      ['#35C2FF', '#FF62E4', '#4A1C8C', '#9A3FD0'],
    ][n - 1];
  const paint = (name, stops) =>
    grad(name + k, stops).replace(' x2="0" y2="1"', ` gradientUnits="userSpaceOnUse" x1="${n == 3 ? -30 : 0}" y1="-38" x2="${n == 3 ? 24 : 0}" y2="28"`);
  const star = soft(ring(5, 14, 7), [2.5, 2]),
    stars = [
      [[41, -39, 1.2, 14]],
      [
        [20, -47, 1, -4],
        [45, -27, 1, 16],
      ],
      [
        [10, -50, 0.86, -10],
        [33, -42, 0.86, 6],
        [50, -22, 0.86, 20],
      ],
    ][n - 1];
  return `<defs>${paint('a', [a, b])}${paint('b', [mix(a, e, 0.3), mix(b, e, 0.45)])}</defs><ellipse cx="1" cy="52" rx="31" ry="8" fill="#07071c" opacity=".4"/>
 <g transform="translate(-15 9)">${hand(`url(#b${k})`, s, e, 6)}</g><g transform="translate(6 23) scale(1.03)">${hand(`url(#a${k})`, s, e, -32)}</g>
 ${stars.map(([x, y, size, turn]) => at(x, y, size, `<g transform="rotate(${turn})"><path d="${star}" fill="${s}" stroke="${s}" stroke-width="7" stroke-linejoin="round"/><path d="${star}" fill="#fff"/></g>`)).join('')}`;
};

// Glass lies under the sweet and fills the cell: one to three panes, seen at the edges.
T.glass = n => {
  const k = id(),
    R = 16,
    pane = box(-61, -61, 122, 122, R);
  const crack =
    n == 1
      ? 'M-61-18L-44-26-38-44-46-61M-44-26L-24-30M61 30L44 38 46 52 34 61M44 38L28 34M-58 52L-46 44-42 56'
      : n == 2
        ? 'M61-30L46-36 40-50 46-61M46-36L30-32M-61 34L-48 42-44 54'
        : '';
  return `<defs>${grad('b' + k, n == 3 ? ['#E9FAFF', '#8FC0EE', '#B9E2FF'] : n == 2 ? ['#D9F4FF', '#7FB2E6', '#A8D8FF'] : ['#CDEBFF', '#7DA9E0', '#A3D0FA'], 0.6, 1)}</defs>
 <path d="${pane}" fill="url(#b${k})" opacity="${[0.5, 0.66, 0.84][n - 1]}"/>
 ${Array.from({ length: n }, (_, i) => `<path d="${box(-59 + i * 7, -59 + i * 7, 118 - i * 14, 118 - i * 14, R - 1 - i * 4)}" fill="none" stroke="${i % 2 ? '#5C8FD0' : '#fff'}" stroke-width="${i ? 3 : 4}" opacity="${i % 2 ? 0.7 : 0.95}"/>`).join('')}
 ${
   n == 3
     ? [
         [-47, -47],
         [47, -47],
         [-47, 47],
         [47, 47],
       ]
         .map(([x, y]) => `<circle cx="${x}" cy="${y}" r="5.500" fill="#fff"/><circle cx="${x}" cy="${y + 1.5}" r="3.600" fill="#7FA9DC"/>`)
         .join('')
     : ''
 }
 <path d="M-56-8L-8-56H14L-56 14ZM-56 26L26-56H34L-56 34Z" fill="#fff" opacity=".3"/>
 ${crack ? `<path d="${crack}" fill="none" stroke="#335E9E" stroke-width="2.600" opacity=".55" transform="translate(1 1.500)" stroke-linejoin="round"/><path d="${crack}" fill="none" stroke="#fff" stroke-width="2.800" stroke-linejoin="round" stroke-linecap="round"/>` : ''}`;
};

// What a tap sets off wears the colours of the main button.
const hot = k => grad(k, ['#2FA8FF', ['#4B8BFF', 0.35], '#FF5CF3'], 1, 0.55);
T.bomb = () => {
  const k = id(),
    d = circle(-3, 10, 42);
  return `<defs>${hot('h' + k)}<radialGradient id="b${k}" cx=".36" cy=".26" r=".85"><stop offset="0" stop-color="#7D78C8"/><stop offset=".45" stop-color="#34306F"/><stop offset="1" stop-color="#171437"/></radialGradient></defs>
 ${shadow(d)}<path d="M20-22C24-38 34-44 44-42" fill="none" stroke="#0f0d28" stroke-width="15" stroke-linecap="round"/>${seam(d, '#0f0d28')}<g transform="translate(21 -22) rotate(38)"><rect x="-13" y="-9" width="26" height="16" rx="4" fill="#0f0d28" stroke="#0f0d28" stroke-width="5"/><rect x="-13" y="-9" width="26" height="16" rx="4" fill="url(#h${k})"/><rect x="-13" y="-9" width="26" height="5" rx="2.500" fill="#fff" opacity=".5"/></g>
 <path d="M23-26C27-38 35-43 44-42" fill="none" stroke="#FFE3B0" stroke-width="6" stroke-linecap="round"/>
 <path d="${d}" fill="url(#h${k})"/><path d="${circle(-3, 10, 36)}" fill="url(#b${k})"/>
 <path d="${soft(ring(5, 22, 11), [5, 4])}" transform="translate(-3 14)" fill="#fff"/><path d="M-30-4C-27-17-15-24-3-24C-13-19-20-14-24-3C-26 0-31 0-30-4Z" fill="#fff" opacity=".8"/>
 <g transform="translate(47 -43)"><path d="${soft(ring(8, 17, 7), [1, 2])}" fill="#FF9A2E" stroke="#0f0d28" stroke-width="3"/><path d="${soft(ring(8, 12, 5), [1, 2])}" fill="#FFF3B0"/></g>`;
};
T.arrow = v => {
  const k = id(),
    d = v ? box(-34, -55, 68, 110, 30) : box(-55, -34, 110, 68, 30),
    a = 'M-48 0L-23-23V-10H23V-23L48 0 23 23V10H-23V23Z',
    q = soft(
      [
        [-49, 0],
        [-22, -25],
        [-22, -10],
        [22, -10],
        [22, -25],
        [49, 0],
        [22, 25],
        [22, 10],
        [-22, 10],
        [-22, 25],
      ],
      [5, 4, 3, 3, 4],
    );
  return `<defs>${hot('h' + k)}</defs>${shadow(d)}${seam(d, '#1c1558', '#8A35CE')}<path d="${d}" fill="url(#h${k})"/>
 <path d="${v ? 'M-28-26C-28-42-16-50 0-50S28-42 28-26C14-34-14-34-28-26Z' : 'M-49-4C-49-20-38-29-25-29H25C38-29 49-20 49-4C30-12-30-12-49-4Z'}" fill="#fff" opacity=".42"/><path d="${d}" fill="none" stroke="#fff" stroke-width="3" opacity=".65"/>
 <g transform="${v ? 'rotate(90) scale(.94)' : 'scale(.94)'}"><path d="${q}" transform="${v ? 'translate(4 0)' : 'translate(0 4)'}" fill="#1c1558" opacity=".55"/><path d="${q}" fill="#fff"/></g>`;
};

// The bulbs of a marquee.
T.lamp = s => {
  const k = id(),
    on = s == 'on',
    off = s == 'off',
    bulb = 'M0-52C24-52 41-35 41-13C41 4 31 14 25 24H-25C-31 14-41 4-41-13C-41-35-24-52 0-52Z',
    foot = box(-22, 24, 44, 26, 8);
  const C = on
    ? ['#FFFBD6', '#FFC52E', '#FF9A1C', '#7A3C06']
    : off
      ? ['#C9CBF2', '#7C80C0', '#585BA0', '#20224F']
      : ['#5C5E8E', '#3B3D68', '#2E3056', '#14162F'];
  return `<defs><radialGradient id="b${k}" cx=".5" cy=".36" r=".72"><stop offset="0" stop-color="${C[0]}"/><stop offset=".62" stop-color="${C[1]}"/><stop offset="1" stop-color="${C[2]}"/></radialGradient>${on ? `<radialGradient id="o${k}"><stop offset=".5" stop-color="#FFE27A" stop-opacity=".75"/><stop offset="1" stop-color="#FFC52E" stop-opacity="0"/></radialGradient>` : ''}${grad('f' + k, on || off ? ['#F1F0FF', '#9C9CD0'] : ['#7C7EAE', '#4A4C78'])}</defs>
 ${on ? `<circle cy="-12" r="63" fill="url(#o${k})"/>` : ''}${shadow(foot)}${seam(foot, C[3])}${seam(bulb, C[3])}
 <path d="${foot}" fill="url(#f${k})"/><path d="M-22 32H22M-22 41H22" stroke="${C[3]}" stroke-width="3" opacity=".5"/>
 <path d="${bulb}" fill="url(#b${k})"/>
 ${
   on
     ? `<path d="M-13 20L-15-4-6 5 0-8 6 5 15-4 13 20" fill="none" stroke="#fff" stroke-width="5" stroke-linejoin="round" stroke-linecap="round"/>`
     : off
       ? `<path d="M-13 20L-15-4-6 5 0-8 6 5 15-4 13 20" fill="none" stroke="#303262" stroke-width="5" stroke-linejoin="round" stroke-linecap="round" opacity=".8"/>`
       : `<path d="M-13-14H15L-13 8H15" fill="none" stroke="#9FA2D8" stroke-width="7" stroke-linejoin="round" stroke-linecap="round"/>`
 }
 <path d="M-31-20C-29-36-17-44-3-45C-13-39-20-32-23-19C-25-14-32-15-31-20Z" fill="#fff" opacity="${on ? 0.95 : off ? 0.75 : 0.22}"/>${on ? twinkle(40, -44, 1, '#fff') : ''}`;
};

const leaf = (x, y, r, s, c, c2) =>
  `<g transform="translate(${x} ${y}) rotate(${r}) scale(${s})"><path d="M0 18C-17 6-15-14 0-25C15-14 17 6 0 18Z" fill="${c}"/><path d="M0 18C0 4 0-10 0-25C15-14 17 6 0 18Z" fill="${c2}"/></g>`;
T.bush = () => {
  const d = 'M-50 40C-62 26-57 8-45 3C-52-14-40-30-25-30C-20-47 14-50 24-34C42-34 51-17 45 0C58 8 61 28 50 40C40 50-40 50-50 40Z',
    k = id();
  return `<defs>${grad('b' + k, ['#8BE35C', '#2FA14E', '#14683F'])}</defs>${shadow(d)}${seam(d, '#0A3F2C', '#0F5636')}<path d="${d}" fill="url(#b${k})"/>
 ${[
   [-30, 22, -34, 0.95],
   [30, 22, 34, 0.95],
   [0, 26, 0, 1.05],
   [-22, -6, -22, 0.9],
   [22, -8, 24, 0.9],
   [0, -18, 2, 0.85],
 ]
   .map(([x, y, r, s]) => leaf(x, y, r, s, '#A9F06E', '#3FB354'))
   .join('')}
 <circle cx="-38" cy="8" r="6" fill="#FF5E86"/><circle cx="-39.500" cy="6" r="2" fill="#fff"/><circle cx="37" cy="14" r="6" fill="#FF5E86"/><circle cx="35.500" cy="12" r="2" fill="#fff"/><circle cx="12" cy="-34" r="5" fill="#FF5E86"/><circle cx="10.500" cy="-36" r="1.700" fill="#fff"/>`;
};
T.puppy = () => {
  const k = id(),
    head = 'M0-42C26-42 42-25 43-2C44 24 27 42 0 42S-44 24-43-2C-42-25-26-42 0-42Z',
    ear = s =>
      `M${s * 30}-36C${s * 46}-42 ${s * 60}-26 ${s * 58}-4C${s * 57} 14 ${s * 46} 20 ${s * 40} 12C${s * 37} 0 ${s * 34}-14 ${s * 24}-26Z`;
  return `<defs>${grad('b' + k, ['#FFF3DC', '#F4C98C'])}${grad('e' + k, ['#C9824A', '#8C4E2C'])}</defs>${shadow(head)}${seam(head, '#5A2E1C', '#C98F58')}<path d="${head}" fill="url(#b${k})"/>
 ${[-1, 1].map(s => `<path d="${ear(s)}" fill="#5A2E1C" stroke="#5A2E1C" stroke-width="6" stroke-linejoin="round"/><path d="${ear(s)}" fill="url(#e${k})"/>`).join('')}
 <path d="M6-40C24-38 34-26 34-8C34 6 24 10 16 8C4 4 2-22 6-40Z" fill="#D99A5E"/>
 <g fill="#2A1430"><ellipse cx="-18" cy="0" rx="7.500" ry="9.500"/><ellipse cx="18" cy="0" rx="7.500" ry="9.500"/></g><circle cx="-15.500" cy="-3.500" r="3" fill="#fff"/><circle cx="20.500" cy="-3.500" r="3" fill="#fff"/>
 <ellipse cy="22" rx="17" ry="12" fill="#fff"/><path d="M-8 13Q0 9 8 13Q7 21 0 21Q-7 21-8 13Z" fill="#2A1430"/><path d="M0 21V26M0 26Q-6 32-11 27M0 26Q6 32 11 27" stroke="#2A1430" stroke-width="3" fill="none" stroke-linecap="round"/><path d="M-5 29Q0 32 5 29Q5 40 0 40Q-5 40-5 29Z" fill="#FF7C98"/>
 <ellipse cx="-31" cy="15" rx="7" ry="4.500" fill="#FF7C98" opacity=".55"/><ellipse cx="31" cy="15" rx="7" ry="4.500" fill="#FF7C98" opacity=".55"/>
 ${leaf(-12, -42, -58, 0.72, '#A9F06E', '#3FB354')}${leaf(10, -45, 30, 0.78, '#A9F06E', '#3FB354')}`;
};

T.hat = () => {
  const k = id(),
    crown = 'M-30-44C-14-50 14-50 30-44L25 18H-25Z',
    brim = 'M-56 18C-52 8-34 10-25 12C-10 16 10 16 25 12C34 10 52 8 56 18C54 36 26 42 0 42S-54 36-56 18Z';
  return `<defs>${grad('b' + k, ['#8C7BFF', '#4A36C8'])}${grad('r' + k, ['#6E5BF0', '#35249C'])}</defs>${shadow(brim)}${seam(crown, '#1B1158')}${seam(brim, '#1B1158', '#2A1C80')}<path d="${crown}" fill="url(#b${k})"/><path d="M-28-4H28L25.500 16H-25.500Z" fill="#FF5C9C"/><path d="M-28-4H28L27.500 1H-27.500Z" fill="#fff" opacity=".4"/><path d="${brim}" fill="url(#b${k})"/><path d="M-25 13C-10 18 10 18 25 13C22 25-22 25-25 13Z" fill="#1B1158" opacity=".5"/><path d="M-22-38C-18-41-12-43-8-43L-12-8H-22Z" fill="#fff" opacity=".4"/><path d="M-48 21C-42 15-34 17-28 19C-36 22-42 28-46 28C-50 27-50 23-48 21Z" fill="#fff" opacity=".55"/><path d="${soft(ring(5, 13, 6.5), [3, 2])}" transform="translate(15 5)" fill="#FFE27A" stroke="#8A3F07" stroke-width="2"/>`;
};
T.coat = () => {
  const k = id(),
    d = 'M-19-46L19-46C30-42 42-36 48-26L57 18C50 25 44 26 36 25L32 8V46H-32V8L-36 25C-44 26-50 25-57 18L-48-26C-42-36-30-42-19-46Z';
  return `<defs>${grad('b' + k, ['#4FD0FF', '#1D86E8'])}</defs>${shadow(d)}${seam(d, '#0B2F70', '#1463B8')}<path d="${d}" fill="url(#b${k})"/><path d="M-17-46H17L0 2Z" fill="#fff"/><path d="M0-40L8-30 0 6-8-30Z" fill="#FF5C9C"/><path d="M-19-46L-2 4 0 46H-4L-14-6-28-14-22-24-30-30Z" fill="#12479A"/><path d="M19-46L2 4 0 46H4L14-6 28-14 22-24 30-30Z" fill="#1B5CBC"/><circle cx="7" cy="18" r="3.600" fill="#FFE27A"/><circle cx="7" cy="32" r="3.600" fill="#FFE27A"/><path d="M-46-22C-42-31-36-35-31-37L-34-12-46 17C-50 17-52 16-53 15Z" fill="#fff" opacity=".35"/><path d="M14 12H27V17H14Z" fill="#0B2F70" opacity=".5"/>`;
};
T.shoes = () => {
  const k = id(),
    d = 'M-46-34H-14C-13-18-8-8 8-2C28 4 46 8 48 26V38H-50V10C-44-2-46-18-46-34Z';
  const shoe = (t, a, b) =>
    `<g transform="${t}"><path d="${d}" fill="#5E0A33" stroke="#5E0A33" stroke-width="6" stroke-linejoin="round"/><path d="${d}" fill="url(#b${k})"/><path d="M-50 25H48V38H-50Z" fill="#fff"/><path d="M-50 25H48V30H-50Z" fill="#D8D3F6"/><path d="M-46-34H-14L-13-25H-45Z" fill="#fff"/><path d="M-9-10L3-18M0-4L12-13M10 0L21-8" stroke="#fff" stroke-width="4.500" stroke-linecap="round"/><path d="M-38-18H-30V14H-41C-36 4-37-8-38-18Z" fill="#fff" opacity=".4"/></g>`;
  return `<defs>${grad('b' + k, ['#FF8FB4', '#F0306E'])}</defs><g transform="translate(2 0)">${shadow('M-52 30H50V42H-52Z')}${shoe('rotate(-5) scale(1.04)')}</g>`;
};
T.donut = () => {
  const k = id(),
    d = circle(0, 0, 47),
    ice =
      'M0-43C14-44 24-40 32-31C42-24 45-10 43 1C46 12 40 20 34 25C30 36 16 40 8 41C-2 47-16 42-22 37C-35 35-41 22-41 12C-48 2-43-14-37-22C-32-36-14-43 0-43Z';
  return `<defs>${grad('b' + k, ['#FFD9A0', '#D98A42'])}${grad('i' + k, ['#FFB4DC', '#FF5C9C'])}</defs>${shadow(d)}${seam(d, '#6B2E12', '#B8692C')}<path d="${d}" fill="url(#b${k})"/><path d="${ice}" transform="translate(0 3)" fill="#A82A62" opacity=".45"/><path d="${ice}" fill="url(#i${k})"/>
 <path d="M-33-12C-30-27-17-35-3-35C-12-31-21-25-25-11C-27-6-34-7-33-12Z" fill="#fff" opacity=".85"/>
 ${[
   [18, -30, 30, '#fff'],
   [33, -10, 80, '#FFE27A'],
   [31, 14, 20, '#7DE3FF'],
   [10, 31, -30, '#fff'],
   [-14, 31, 50, '#FFE27A'],
   [-32, 14, -60, '#7DE3FF'],
   [3, -27, -50, '#FFE27A'],
 ]
   .map(
     ([x, y, r, c]) =>
       `<rect x="-6" y="-2.400" width="12" height="4.800" rx="2.400" transform="translate(${x} ${y}) rotate(${r})" fill="${c}"/>`,
   )
   .join('')}
 <g transform="translate(0 1) scale(.36)"><path d="M-7 45C-24 34-54 12-54-15C-54-35-40-46-25-46C-14-46-5-40 0-32C5-40 14-46 25-46C40-46 54-35 54-15C54 12 24 34 7 45C3 48-3 48-7 45Z" fill="#5A1030" stroke="#A82A62" stroke-width="16" stroke-linejoin="round"/></g>`;
};

// Laid over any sweet.
T.coin = (r = 20) => {
  const k = id();
  return `<defs>${grad('b' + k, ['#FFF6B8', '#FFC02D', '#F08A12'], 0.3, 1)}</defs><circle cy="3" r="${r + 3}" fill="#07071c" opacity=".4"/><circle r="${r + 2.5}" fill="#7A3C06"/><circle r="${r}" fill="url(#b${k})"/><circle r="${r * 0.72}" fill="none" stroke="#B8640C" stroke-width="2.400"/><path d="${soft(ring(5, r * 0.56, r * 0.29), [2, 1.5])}" fill="#fff" stroke="#B8640C" stroke-width="1.600"/><path d="M${-r * 0.8}-${r * 0.2}A${r * 0.82} ${r * 0.82} 0 0 1 ${-r * 0.1}-${r * 0.82}" stroke="#fff" stroke-width="3.400" fill="none" stroke-linecap="round"/>`;
};
const bolt = (x, y, r, s) =>
  `<g transform="translate(${x} ${y}) rotate(${r}) scale(${s})"><path d="M6-24L-13 4H0L-6 24 14-5H1Z" fill="#5B3A00" stroke="#5B3A00" stroke-width="7" stroke-linejoin="round"/><path d="M6-24L-13 4H0L-6 24 14-5H1Z" fill="#FFE93B"/><path d="M6-24L-13 4H-6L4-12Z" fill="#fff"/></g>`;
T.shock = () => {
  const z =
    'M-57 14L-50 2-58-10-46-18-50-34-34-38-30-54-14-48 0-59 12-49 28-54M57-14L50-2 58 10 46 18 50 34 34 38 30 54 14 48 0 59-12 49-28 54';
  return `<path d="${z}" fill="none" stroke="#5B3A00" stroke-width="8" stroke-linejoin="round" stroke-linecap="round" opacity=".55"/><path d="${z}" fill="none" stroke="#FFE93B" stroke-width="5" stroke-linejoin="round" stroke-linecap="round"/><path d="${z}" fill="none" stroke="#fff" stroke-width="1.800" stroke-linejoin="round"/>${bolt(45, -37, 14, 0.95)}${bolt(-45, 37, 10, 0.8)}`;
};
const zed = (x, y, s, w = 6) =>
  `<g transform="translate(${x} ${y}) scale(${s})"><path d="M-9-10H9L-9 10H9" fill="none" stroke="#1B1F63" stroke-width="${w + 6}" stroke-linejoin="round" stroke-linecap="round"/><path d="M-9-10H9L-9 10H9" fill="none" stroke="#fff" stroke-width="${w}" stroke-linejoin="round" stroke-linecap="round"/></g>`;
T.sleep = () => {
  const k = id(),
    cap = 'M-56-2C-52-34-28-56 4-55C24-55 44-44 52-26C40-33 28-32 20-26C8-38-34-28-56-2Z';
  return `<defs>${grad('b' + k, ['#9DB3FF', '#4A55D8'])}</defs><g transform="translate(-7 -13) scale(.86)"><path d="${cap}" fill="#1B1F63" stroke="#1B1F63" stroke-width="6" stroke-linejoin="round"/><path d="${cap}" fill="url(#b${k})"/><path d="M-56-2C-44-24-4-38 22-26" fill="none" stroke="#1B1F63" stroke-width="16" stroke-linecap="round"/><path d="M-56-2C-44-24-4-38 22-26" fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round"/><circle cx="52" cy="-22" r="10.500" fill="#1B1F63"/><circle cx="52" cy="-23" r="8" fill="#fff"/><path d="M-34-34C-24-44-10-49 2-48C-8-43-18-38-26-31Z" fill="#fff" opacity=".5"/></g>${zed(34, 16, 1.05)}${zed(50, 42, 0.72)}`;
};
const puff = 'M-46 30C-62 28-63 6-48 2C-48-14-28-20-18-10C-12-26 14-26 19-11C32-19 49-8 46 5C62 9 61 29 46 30Z';
const swirl = 'M-4 2C-4-3 4-3 4 2C4 9-9 9-9 1C-9-9 9-10 10 1';
T.cloud = () => {
  const k = id();
  return `<defs>${grad('b' + k, ['#A79AD6', '#574A92'])}</defs><g transform="translate(0 32) scale(.9)"><path d="${puff}" transform="translate(0 5)" fill="#07071c" opacity=".35"/><path d="${puff}" fill="#211A48" stroke="#211A48" stroke-width="7" stroke-linejoin="round"/><path d="${puff}" fill="url(#b${k})"/><path d="M-40-2C-36-10-26-12-20-5C-16-16 6-18 12-8" fill="none" stroke="#E3DBFF" stroke-width="4" stroke-linecap="round" opacity=".8"/>
 <path d="M-24 3L-10 9M24 3L10 9" stroke="#211A48" stroke-width="5" stroke-linecap="round"/><circle cx="-14" cy="14" r="4.600" fill="#211A48"/><circle cx="14" cy="14" r="4.600" fill="#211A48"/><path d="M-6 23Q0 17 6 23" fill="none" stroke="#211A48" stroke-width="4" stroke-linecap="round"/></g><g transform="translate(44 -40) scale(1.05)"><path d="${swirl}" fill="none" stroke="#211A48" stroke-width="10" stroke-linecap="round"/><path d="${swirl}" fill="none" stroke="#D9CFFF" stroke-width="4.600" stroke-linecap="round"/></g>`;
};

// Two by two. The game writes the number; the rest is painted.
T.counter = (c, sweet, on) => {
  const k = id(),
    d = box(-116, -100, 232, 212, 44),
    w = box(-92, -38, 184, 92, 24),
    base = on ? c.base : mix(c.base, '#2A2560', 0.34),
    hi = on ? c.hi : mix(c.hi, '#2A2560', 0.3),
    deep = on ? c.deep : mix(c.deep, '#1A1642', 0.35),
    seamC = mix(c.seam, '#0b0a22', 0.3);
  return `<defs>${grad('b' + k, [hi, base, deep])}${grad('w' + k, on ? ['#2B2A5C', '#4A3F9C'] : ['#0C0B20', '#1D1B44'])}<radialGradient id="o${k}"><stop offset=".5" stop-color="${c.hi}" stop-opacity=".8"/><stop offset="1" stop-color="${c.base}" stop-opacity="0"/></radialGradient></defs>
 ${on ? `<circle r="128" fill="url(#o${k})"/>` : ''}<path d="${d}" transform="translate(0 10)" fill="#07071c" stroke="#07071c" stroke-width="8" opacity=".4"/>${seam(d, seamC, mix(deep, c.seam, 0.4))}<path d="${d}" fill="url(#b${k})"/>
 <path d="M-72-98H72Q112-98 113-56V-50C60-36-60-36-113-50V-56Q-112-98-72-98Z" fill="#fff" opacity="${on ? 0.4 : 0.2}"/><path d="${d}" fill="none" stroke="#fff" stroke-width="4" opacity="${on ? 0.9 : 0.45}"/>
 <path d="${w}" fill="${seamC}" stroke="${seamC}" stroke-width="12" stroke-linejoin="round"/><path d="${w}" fill="url(#w${k})" stroke="${on ? '#fff' : mix(c.hi, '#14142B', 0.3)}" stroke-width="3.500"/><path d="M-74-34H74Q88-34 88-20V-14H-88V-20Q-88-34-74-34Z" fill="#fff" opacity=".09"/>
 <path d="M21 39L32 9M57 12H43L41 23C50 18 59 22 59 30C59 39 47 41 41 35M76 11.500C84 11.500 86.500 18 86.500 24.500S84 38 76 38 65.500 31 65.500 24.500 68 11.500 76 11.500Z" transform="translate(-4 0)" fill="none" stroke="${on ? '#fff' : mix(c.hi, '#14142B', 0.25)}" stroke-width="5.600" stroke-linecap="round" stroke-linejoin="round"/>
 ${[-80, -40, 0, 40, 80].map(x => `<circle cx="${x}" cy="84" r="11" fill="${seamC}"/><circle cx="${x}" cy="83" r="8" fill="${on ? '#FFF6C2' : mix(c.hi, '#14142B', 0.42)}"/>${on ? '' : `<circle cx="${x - 2.5}" cy="80" r="2.600" fill="#fff" opacity=".6"/>`}`).join('')}
 <g transform="translate(0 -76) scale(.8)">${sweet}</g>${on ? twinkle(-96, -88, 2.2) + twinkle(100, -70, 1.6) + twinkle(104, 100, 1.3) : ''}`;
};

// One wide, two high: the clothes appear in its middle.
T.booth = open => {
  const k = id(),
    d = 'M-58 118V-66Q-58-92-34-96Q0-120 34-96Q58-92 58-66V118Z',
    hole = 'M-47 106V-58Q-47-70-35-70H35Q47-70 47-58V106Z';
  const fold = (x, w, c) => `<path d="M${x}-70H${x + w}V106H${x}Z" fill="${c}"/>`;
  const side = s =>
    `<path d="M${s * 48}-72H${s * 16}C${s * 24}-20 ${s * 38} 0 ${s * 36} 18C${s * 35} 50 ${s * 40} 80 ${s * 38} 108H${s * 48}Z" fill="url(#q${k})"/><path d="M${s * 48}-72H${s * 34}C${s * 36}-20 ${s * 40} 0 ${s * 38} 18C${s * 38} 50 ${s * 42} 80 ${s * 41} 108H${s * 48}Z" fill="#8A0F45" opacity=".6"/><rect x="${s > 0 ? 28 : -44}" y="14" width="16" height="7" rx="3" fill="#FFD35A"/>`;
  return `<defs>${grad('b' + k, ['#FFE9A8', '#F2A43C', '#B8640C'])}${grad('q' + k, ['#FF6A9C', '#D91F62'])}<radialGradient id="l${k}" cx=".5" cy=".42" r=".75"><stop offset="0" stop-color="#FFF8DC"/><stop offset=".55" stop-color="#FFC56B"/><stop offset="1" stop-color="#A2488C"/></radialGradient><clipPath id="c${k}"><path d="${hole}"/></clipPath></defs>
 ${shadow(d)}${seam(d, '#5A2208', '#8C4410')}<path d="${d}" fill="url(#b${k})"/><path d="${d}" fill="none" stroke="#fff" stroke-width="3" opacity=".6"/>
 <path d="${hole}" fill="#3A0F2C" stroke="#5A2208" stroke-width="6"/><g clip-path="url(#c${k})">${open ? `<path d="${hole}" fill="url(#l${k})"/><path d="M-16-70H16L40 106H-40Z" fill="#fff" opacity=".38"/><ellipse cy="98" rx="40" ry="12" fill="#7A2E6C" opacity=".5"/>${side(-1)}${side(1)}` : `<path d="${hole}" fill="url(#q${k})"/>${fold(-36, 9, '#A8144E')}${fold(-16, 8, '#A8144E')}${fold(4, 8, '#A8144E')}${fold(24, 9, '#A8144E')}${fold(-27, 4, '#FF9CBF')}${fold(-8, 4, '#FF9CBF')}${fold(12, 4, '#FF9CBF')}${fold(33, 4, '#FF9CBF')}<path d="M-48 98H48V108H-48Z" fill="#FFD35A"/>`}
 <path d="M-48-72H48V-52Q36-42 24-54Q12-42 0-54Q-12-42-24-54Q-36-42-48-52Z" fill="#FF5C94"/><path d="M-48-52Q-36-42-24-54Q-12-42 0-54Q12-42 24-54Q36-42 48-52" fill="none" stroke="#FFD35A" stroke-width="4"/></g>
 <circle cy="-90" r="17" fill="#5A2208"/><circle cy="-91" r="14" fill="${open ? '#FF5C9C' : '#6F59F0'}"/><path d="M0-94V-97C0-101 6-101 6-97M0-94L10-86H-10Z" fill="none" stroke="#fff" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>
 ${[-53.5, 53.5].map(x => [-40, -8, 24, 56, 88].map(y => `<circle cx="${x}" cy="${y}" r="2.900" fill="${open ? '#FFFBE0' : '#C8741E'}"/>`).join('')).join('')}`;
};

// The king of all worries: three moods, one body.
T.boss = m => {
  const k = id(),
    hard = m == 'hard',
    clear = m == 'clear',
    d =
      'M-86 96C-122 92-124 48-94 38C-118 10-92-28-62-18C-58-62-6-76 16-46C40-72 88-48 78-12C114-10 122 34 94 44C122 60 112 98 82 96C64 114 36 112 22 100C4 114-24 114-38 100C-52 110-74 108-86 96Z';
  const [a, b, c, s, l] = clear
    ? ['#FFFFFF', '#FFD9F2', '#C9B8FF', '#6A4AB8', '#fff']
    : hard
      ? ['#FF7AB8', '#8E1F86', '#3B0F55', '#1C0630', '#FFC2E4']
      : ['#B9ABEC', '#6B5ABA', '#3A2C80', '#171040', '#E9E2FF'];
  const eye = (x, t) =>
    clear
      ? `<path d="M${x - 15} 18Q${x} 0 ${x + 15} 18" fill="none" stroke="${s}" stroke-width="7" stroke-linecap="round"/>`
      : `<ellipse cx="${x}" cy="16" rx="15" ry="17" fill="#fff"/><circle cx="${x - t * 3}" cy="19" r="8.500" fill="${s}"/><circle cx="${x - t * 3 + 3}" cy="15" r="3" fill="#fff"/><path d="M${x + t * 22}-12L${x - t * 17} 8L${x - t * 19}-4L${x + t * 18}-22Z" fill="${s}"/>`;
  const crown = `<g transform="translate(6 -72) rotate(6)"><path d="M-40 26L-47-18-21 2 0-30 21 2 47-18 40 26Z" fill="#5A2208" stroke="#5A2208" stroke-width="9" stroke-linejoin="round"/><path d="M-40 26L-47-18-21 2 0-30 21 2 47-18 40 26Z" fill="url(#g${k})"/><path d="M-41 14H42L40 26H-40Z" fill="#C8741E"/><circle cx="0" cy="8" r="8" fill="${clear ? '#33D6FF' : hard ? '#FF2E6C' : '#B66BFF'}" stroke="#5A2208" stroke-width="3"/><circle cx="-47" cy="-19" r="6" fill="#FFF3B0"/><circle cx="47" cy="-19" r="6" fill="#FFF3B0"/><circle cy="-31" r="6.500" fill="#FFF3B0"/></g>`;
  const curl = (x, y, q, r = 0) =>
    `<g transform="translate(${x} ${y}) rotate(${r}) scale(${q})"><path d="${swirl}" fill="none" stroke="${s}" stroke-width="9.500" stroke-linecap="round"/><path d="${swirl}" fill="none" stroke="${l}" stroke-width="4.600" stroke-linecap="round"/></g>`;
  return `<defs><radialGradient id="b${k}" cx=".42" cy=".3" r=".85"><stop offset="0" stop-color="${a}"/><stop offset=".55" stop-color="${b}"/><stop offset="1" stop-color="${c}"/></radialGradient>${grad('g' + k, ['#FFF3B0', '#FFC02D', '#E98A14'])}${hard ? `<radialGradient id="o${k}"><stop offset=".55" stop-color="#FF2E8A" stop-opacity=".7"/><stop offset="1" stop-color="#FF2E8A" stop-opacity="0"/></radialGradient>` : ''}</defs>
 ${hard ? `<circle cy="14" r="127" fill="url(#o${k})"/>` : ''}<path d="${d}" transform="translate(0 10)" fill="#07071c" stroke="#07071c" stroke-width="8" opacity=".4"/>${seam(d, s)}<path d="${d}" fill="url(#b${k})"/>
 <path d="M-84 88C-104 84-106 60-88 52C-70 78-30 84-14 78C20 92 74 84 100 62C108 78 98 90 80 88C64 104 38 102 22 90C4 104-22 104-38 90C-52 100-72 98-84 88Z" fill="${c}" opacity=".55"/>
 <path d="M-96 22C-98 4-78-10-58-4C-54-36-24-52-2-42M50-46C64-46 74-32 70-16" fill="none" stroke="${l}" stroke-width="7" stroke-linecap="round" opacity=".85"/>
 ${crown}${eye(-34, -1)}${eye(32, 1)}
 ${
   clear
     ? `<path d="M-20 40Q0 46 20 40Q18 68 0 68Q-18 68-20 40Z" fill="#A02A66"/><path d="M-11 58Q0 50 11 58Q6 68 0 68Q-6 68-11 58Z" fill="#FF8FB0"/><ellipse cx="-58" cy="38" rx="13" ry="8" fill="#FF7CB0" opacity=".6"/><ellipse cx="56" cy="38" rx="13" ry="8" fill="#FF7CB0" opacity=".6"/>${twinkle(-96, -54, 2.4, '#FFE27A')}${twinkle(98, -40, 1.9, '#7DE3FF')}${twinkle(-108, 4, 1.3, '#FF9CE0')}`
     : hard
       ? `<path d="M-36 46C-18 38 16 38 34 46C30 74 16 80-1 80S-32 74-36 46Z" fill="#2A0420"/><path d="M-32 46L-22 58-14 43ZM30 46L20 58 12 43ZM-18 78L-10 66-2 80ZM4 80L11 66 18 77Z" fill="#fff"/>${bolt(-100, -52, -14, 1.7)}${bolt(104, -44, 18, 1.5)}`
       : `<path d="M-20 56Q0 40 22 52" fill="none" stroke="${s}" stroke-width="7.500" stroke-linecap="round"/><path d="M8 49L14 60 20 51Z" fill="#fff" stroke="${s}" stroke-width="2.500" stroke-linejoin="round"/>`
 }
 ${clear ? '' : curl(-72, 58, 1.7) + curl(74, 62, 1.5, 60) + (hard ? '' : curl(-100, -40, 1.3, 20))}`;
};
module.exports = { T, grad, shadow, seam, box, circle, zed, bolt, hot, leaf, puff, swirl };
