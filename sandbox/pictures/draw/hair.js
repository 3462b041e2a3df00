// The cast's hair, as the game's models wear it (tools/cast/Hair.cpp): a volume behind the head, the top of the head, and tresses and locks
// on both. `to` moves every point with the head.
const { shapeOf } = require('./cast.js');
const { f, mix, P, S, warp, star, oval, lin, fill, line, cut, put, rimOf } = require('./lib.js');

const [top, flyaways, strands, gloss] = ['top', 'flyaways', 'strands', 'gloss'].map(shapeOf);

/// The lines of a path, each as points.
const linesOf = path =>
  (path || '')
    .split('M')
    .slice(1)
    .map(text => {
      const n = text.match(/-?[\d.]+/g).map(Number),
        points = [[n[0], n[1]]],
        isCurve = text.includes('C');
      for (let i = 2; i < n.length; i += isCurve ? 6 : 2) {
        if (!isCurve) {
          points.push([n[i], n[i + 1]]);
          continue;
        }
        const a = points[points.length - 1];
        for (let j = 1; j <= 6; j++) {
          const t = j / 6,
            s = 1 - t,
            at = k => a[k] * s ** 3 + 3 * s * s * t * n[i + k] + 3 * s * t * t * n[i + 2 + k] + t ** 3 * n[i + 4 + k];
          points.push([at(0), at(1)]);
        }
      }
      return points;
    });
const mirror = points => points.map(([x, y]) => [-x, y]);
const onBothSides = path => linesOf(path).flatMap(points => [points, mirror(points)]);

/// The edges of a tress: `across` 1 and -1 are its outlines. `root` is what is there of its width at the root.
function edgeOf(points, width, root, across) {
  const last = points.length - 1;
  return points.map(([x, y], i) => {
    const t = i / last,
      start = 0.6 * (1 - root),
      swelling = root + (1 - root) * Math.sin((Math.min(t * 2.2, 1) * Math.PI) / 2),
      taper = 1 - (Math.max(t - start, 0) / (1 - start)) ** 1.2,
      [a, b] = [points[Math.max(i - 1, 0)], points[Math.min(i + 1, last)]],
      length = Math.hypot(b[0] - a[0], b[1] - a[1]) || 1,
      w = (width / 2) * swelling * taper * across;
    return [x + ((b[1] - a[1]) / length) * w, y - ((b[0] - a[0]) / length) * w];
  });
}
const outlineOf = (points, width, to, root = 0.5) =>
  S([...edgeOf(points, width, root, 1), ...edgeOf(points, width, root, -1).slice(0, -1).reverse()].map(to));
/// Its far half in shade, lines at its edges, and a light that runs along it.
function drawTress(who, points, width, paint, to, root = 0.5) {
  const edge = across => edgeOf(points, width, root, across).map(to),
    [one, other] = [edge(1), edge(-1)],
    isLeft = one[0][0] < other[0][0],
    far = isLeft ? other : one,
    whole = outlineOf(points, width, to, root);
  return (
    fill(whole + 'Z', paint) +
    fill(S([...far, ...edge(isLeft ? -0.1 : 0.1).reverse()]) + 'Z', who.hairDark, 0.4) +
    line(whole, who.hairLine, 1.9, 0.7) +
    line(S(edge(isLeft ? 0.45 : -0.45).slice(1, -2)), who.hairLight, f(width * 0.08), 0.5)
  );
}

/// From two roots to one tip, hanging in a slight bow.
function drawLock(who, [a, b, tip], paint, shade) {
  const between = (p, u, v) => [p[0] + (tip[0] - p[0]) * u, p[1] + (tip[1] - p[1]) * v],
    j = points => points.map(p => p.map(f).join(' ')).join(' '),
    [near, far] = a[0] < b[0] ? [a, b] : [b, a],
    middle = [(near[0] + far[0]) / 2, (near[1] + far[1]) / 2],
    curve = p => [between(p, 0.1, 0.45), between(p, 0.56, 0.85)],
    [f1, f2] = curve(far);
  return (
    fill(`M${j([a])}C${j([...curve(a), tip])}C${j([...curve(b).reverse(), b])}Z`, paint) +
    (shade ? fill(`M${j([middle])}C${j([...curve(middle), tip])}C${j([f2, f1, far])}Z`, shade) : '') +
    line([a, b].map(p => `M${j([between(p, 0.11, 0.42)])}C${j([between(p, 0.26, 0.66), curve(p)[1], tip])}`).join(''), who.hairLine, 2, 0.8)
  );
}
const locksOf = who => linesOf(who.hairdo.fringe);

const lag = yaw => ([x, y]) => [x - yaw * 10, y];
/// The sheet of hair behind the head.
const sheetOf = (who, yaw) => {
  const half = linesOf(who.hairdo.behind)[0];
  return P([...half, ...mirror(half).reverse()].map(lag(yaw)));
};
/// Round all of the hair, before anything else of it.
exports.rim = (who, yaw, to, hasHat) => {
  const { hangingBoth, hangingWidth = 30, sidesBoth, sideWidth = 22, tufts, tuftWidth = 56, tail, tailWidth = 42, stray } = who.hairdo,
    tresses = (lines, width, move, root) => lines.map(points => outlineOf(points, +width, move, root) + 'Z');
  return rimOf([
    sheetOf(who, yaw),
    ...tresses(onBothSides(hangingBoth), hangingWidth, lag(yaw)),
    ...tresses(onBothSides(sidesBoth), sideWidth, to),
    ...tresses(linesOf(tail), tailWidth, to, 1),
    ...(hasHat ? [] : [warp(top, to), ...tresses(linesOf(tufts), tuftWidth, to, 1), ...tresses(linesOf(stray), 13, to)]),
  ]);
};

exports.behind = (who, yaw) => {
  const { behind, hangingBoth, hangingWidth = 30 } = who.hairdo,
    to = lag(yaw),
    paint = lin([mix(who.hairDark, who.hairLine, 0.35), mix(who.hairDark, who.hair, 0.6)]),
    half = linesOf(behind)[0],
    end = Math.max(...half.map(([, y]) => y)),
    strand = part =>
      [-1, 1]
        .map(
          s =>
            `M${f(s * 96 * part)} 30C${f(s * 100 * part)} ${f(end * 0.4)} ${f(s * 103 * part)} ${f(end * 0.7)} ${f(s * 106 * part)} ${f(end - 16)}`,
        )
        .join('');
  return (
    onBothSides(hangingBoth)
      .map(points => drawTress(who, points, +hangingWidth, paint, to))
      .join('') +
    cut(sheetOf(who, yaw), paint, { h: 5, rim: 0 }) +
    line(warp(strand(0.86) + strand(0.62), to), who.hairLine, 2.4, 0.5) +
    line(warp(strand(0.4), to), who.hairLight, 2.4, 0.3)
  );
};

/// What the fringe's shadow has of its shape.
exports.shadow = (who, to) =>
  locksOf(who)
    .map(points => drawLock({ hairLine: 'none' }, points.map(to), who.skinShade))
    .join('')
    .replace(/<path[^>]*stroke="none"[^>]*>/g, '')
    .replace(/<path /g, '<path opacity=".5" ');

/// Below a hat, hair lies flat; who wears something else on it leaves the flower at home.
exports.inFront = (who, to, hasHat, isAdorned) => {
  const { sidesBoth, sideWidth = 22, tail, tailWidth = 42, tuftWidth = 56, stray, ribbon, flower } = who.hairdo,
    tufts = hasHat ? '' : who.hairdo.tufts,
    paint = lin([mix(who.hair, who.hairDark, 0.4), [who.hair, 1, 0.3], who.hair]),
    light = lin([[who.hair, 1, 0.3], mix(who.hair, who.hairLight, 0.5)]),
    shade = lin([
      [who.hairDark, 0.05],
      [who.hairDark, 0.5],
    ]),
    tresses = (lines, width, root) => lines.map(points => drawTress(who, points, width, paint, to, root)).join('');
  return (
    onBothSides(sidesBoth)
      .map(points => drawTress(who, points, +sideWidth, light, to))
      .join('') +
    (tufts
      ? ''
      : tresses(
          linesOf(flyaways).filter((_, i) => (i * 5 + who.id) % 7 < 4),
          11,
          1,
        )) +
    cut(warp(top, to), paint, { h: 3, rim: 0 }) +
    (tufts ? tresses(linesOf(tufts), +tuftWidth, 1) : line(warp(strands, to), who.hairLine, 2, 0.45)) +
    tresses(linesOf(tail), +tailWidth, 1) +
    locksOf(who)
      .map(points => drawLock(who, points.map(to), light, shade))
      .join('') +
    (tufts ? '' : fill(warp(gloss, to), mix(who.hairLight, '#ffffff', 0.25), 0.6)) +
    (hasHat ? '' : tresses(linesOf(stray), 13, 0.5) + drawRibbon(who, linesOf(ribbon)[0], to)) +
    (isAdorned ? '' : drawFlower(who, linesOf(flower)[0], to))
  );
};

function drawRibbon(who, at, to) {
  if (!at) return '';
  const color = mix(who.theme, '#ffffff', 0.55),
    bow =
      fill('M0 0C10 -20 30 -24 34 -14C36 0 30 14 22 14C12 12 4 6 0 0Z', color) +
      fill('M0 0C10 -2 18 0 26 6C18 10 8 8 0 0Z', mix(color, '#14142b', 0.3), 0.5);
  return put(bow + put(bow, 0, 0, 1, 0, 1) + fill(oval(0, 0, 7, 8), mix(color, '#14142b', 0.15)), ...to(at[0]));
}
function drawFlower(who, at, to) {
  if (!at) return '';
  const petals = [0, 1, 2, 3, 4].map(i =>
    put(fill(oval(0, -12, 10), mix(who.theme, '#ffffff', 0.72)) + line('M0 -5L0 -14', mix(who.theme, '#ffffff', 0.3), 2), 0, 0, 1, i * 72),
  );
  return put(petals.join('') + fill(oval(0, 0, 5.5), '#ffe38a'), ...to(at[0]));
}
