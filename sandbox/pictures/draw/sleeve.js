// Sleeves, arms and legs: two bones with a joint that has a corner.
const { f, mix, limb, fill, line, cut } = require('./lib.js');

const at = point => `${f(point[0])} ${f(point[1])}`;
const unit = (p, q) => {
  const [x, y] = [q[0] - p[0], q[1] - p[1]],
    l = Math.hypot(x, y) || 1;
  return [x / l, y / l];
};
/// The corner of an elbow or knee: the edges of both bones go on until they nearly meet.
const corner = (A, E, B, w, sharp) => {
  const [u, v] = [unit(A, E), unit(E, B)],
    side = Math.sign(u[0] * v[1] - u[1] * v[0]) || 1, // The outside of the bend.
    half = Math.acos(Math.max(-1, Math.min(1, -u[0] * v[0] - u[1] * v[1]))) / 2,
    [ox, oy] = unit([0, 0], [u[0] - v[0], u[1] - v[1]]),
    far = (w / 2) * Math.min(sharp, 1 / Math.sin(Math.max(half, 0.3))),
    tip = [E[0] + ox * far, E[1] + oy * far],
    reach = p => Math.min(w * 0.55, Math.hypot(p[0] - E[0], p[1] - E[1]) * 0.8),
    edge = ([x, y], along) => [E[0] + x * along + (y * side * w) / 2, E[1] + y * along - (x * side * w) / 2],
    near = p => [tip[0] + (p[0] - tip[0]) * 0.5, tip[1] + (p[1] - tip[1]) * 0.5],
    path = [edge(u, -reach(A)), edge(u, 0), near(edge(u, 0)), tip, near(edge(v, 0)), edge(v, 0), edge(v, reach(B)), E],
    // All parts of one outline go the same way round.
    [a, b, c, d, e, g, h, i] = (side > 0 ? path : [...path.slice(0, 7).reverse(), E]).map(at);
  return half > 1.45 ? '' : `M${a}L${b}L${c}Q${d} ${e}L${g}L${h}L${i}Z`;
};
/// A fold in cloth from p to q: thin at both ends, `bow` to one side.
const fold = (p, q, bow, w) => {
  const [x, y] = [q[0] - p[0], q[1] - p[1]],
    l = Math.hypot(x, y) || 1,
    middle = k => `${f(p[0] + x * 0.45 - (y / l) * k)} ${f(p[1] + y * 0.45 + (x / l) * k)}`;
  return `M${at(p)}Q${middle(bow)} ${at(q)}Q${middle(bow + w)} ${at(p)}Z`;
};
/// What cloth does round an elbow: it is pressed together inside, and pulled from there to the corner, the shoulder and the wrist.
function creases(S0, E, H, w, c) {
  const u = [(S0[0] + H[0]) / 2 - E[0], (S0[1] + H[1]) / 2 - E[1]],
    l = Math.hypot(...u) || 1;
  if (l < 26) return '';
  const [vx, vy] = [u[0] / l, u[1] / l],
    q = w[1] * 0.5,
    between = (p, k) => [p[0] + (E[0] - p[0]) * k, p[1] + (E[1] - p[1]) * k],
    shift = (p, x, y) => [p[0] + vx * q * x - vy * q * y, p[1] + vy * q * x + vx * q * y],
    side = Math.sign((S0[0] - E[0]) * -vy + (S0[1] - E[1]) * vx) || 1, // Where the shoulder is, across the bend.
    inside = shift(E, 1.05, 0),
    shade = mix(c.fill, c.shade, 0.7);
  return (
    fill(fold(inside, shift(E, -0.3, 0.55 * side), 4 * side, 12) + fold(inside, shift(E, 0.1, -0.7 * side), -3 * side, -9), shade) +
    fill(
      fold(shift(between(S0, 0.66), 0.66, 0), shift(between(S0, 0.84), -0.5, 0), 5 * side, 9) +
        fold(shift(between(H, 0.62), 0.62, 0), shift(between(H, 0.8), -0.45, 0), -5 * side, -9),
      shade,
      0.7,
    ) +
    line(`M${at(inside)}L${at(shift(E, 0.35, 0.1 * side))}`, c.line, 2.6, 0.6)
  );
}
/// A sleeve, a bare arm or a leg along shoulder, elbow and wrist. w: widths there; cap 0: cut off at the end; plain: without folds; h: height of its shadow;
/// pattern: what is printed on it; shadeSide -1: light comes from the other side.
module.exports = (S0, E, H, c, o = {}) => {
  const w = o.w || [66, 58, 42],
    cap = o.cap === undefined ? 0.12 : o.cap,
    on = (p, q, t) => [p[0] + (q[0] - p[0]) * t, p[1] + (q[1] - p[1]) * t],
    root = o.cap === 0 ? 1 : 0.8, // It comes out of the body.
    // The forearm is fullest below the elbow.
    upper = limb(
      [S0, on(S0, E, 0.3), on(S0, E, 0.7), E],
      [w[0] * root, w[0] * (root + 1) * 0.5, w[0] * 0.45 + w[1] * 0.53, w[1] * 0.97],
      0.42,
      0.25,
    ),
    belly = w[1] * 0.75 + w[2] * 0.25,
    isShort = Math.hypot(H[0] - E[0], H[1] - E[1]) < w[1],
    lower = isShort
      ? limb([E, H], [w[1] * 0.97, w[2]], cap, 0.42)
      : limb([E, on(E, H, 0.3), on(E, H, 0.68), H], [w[1] * 0.97, belly * 1.07, w[1] * 0.34 + w[2] * 0.66, w[2]], cap, 0.42),
    elbow = corner(S0, E, H, w[1] * 0.97, o.plain ? 1.14 : 1.34);
  // Light comes from the upper left, and nothing parts the shoulder from the body.
  const bone = [S0, on(S0, E, 0.4), on(S0, E, 0.85), E, on(E, H, 0.15), on(E, H, 0.6), H],
    light = limb(
      bone.map(([x, y]) => [x - w[1] * 0.2 * (o.shadeSide || 1), y - w[1] * 0.08]),
      [w[0] * 1.6, w[0] * 1.05, w[1], w[1], w[1], (w[1] + w[2]) / 2, w[2]],
      cap + 0.4,
      0.8,
    );
  const from = limb([on(S0, E, 0.5), on(S0, E, 0.7), E], [w[1] * 0.5, w[1] * 0.9, w[1] * 0.97], 0.42) + lower + elbow,
    h = o.h === undefined ? 6 : o.h; // No shadow at the shoulder: it belongs to the body.
  return (
    (h ? cut(from, c.fill, { h }) : '') +
    cut(upper + lower + elbow, mix(c.fill, c.shade, 0.5), {
      h: 0,
      rim: 0,
      inside: fill(light, c.fill) + (o.pattern || '') + (o.plain ? '' : creases(S0, E, H, w, c)),
    })
  );
};
