// A camera at eye height. Places are measured in metres (x to the right, y up, z away from us); what is put into them
// in centimetres, with y downwards and the floor at 0.
const { all, c, shade, n, poly, wire, path, group, shadow } = require('./pen.js');

// Moves every point of a drawing's paths. They may use M L H V C Q Z, and dots. Soft shadows are left out.
function bend(svg, to) {
  return svg.replace(/<g fill="none"[^>]*>(<use[^>]*>)+<\/g>/g, '').replace(/ d="([^"]+)"/g, (_, d) => {
    let [x, y] = [0, 0];
    return ` d="${d.replace(/([MLHVCQZ])([^MLHVCQZ]*)/g, (_, kind, numbers) => {
      const isDot = numbers.endsWith('h0'),
        v = (numbers.replace('h0', '').match(/-?\d*\.?\d+/g) || []).map(Number);
      if (kind == 'H') v.push(y);
      if (kind == 'V') v.unshift(x);
      const points = [];
      for (let i = 0; i < v.length; i += 2)
        points.push(
          to((x = v[i]), (y = v[i + 1]))
            .map(q => n(q))
            .join(' '),
        );
      return (kind == 'H' || kind == 'V' ? 'L' : kind) + points.join(' ') + (isDot ? 'h0' : '');
    })}"`;
  });
}

function space({ x = 1050, y = 540, eye = 1.5, f = 1200 } = {}) {
  const at = (X, Y, Z) => [x + (X * f) / Z, y - ((Y - eye) * f) / Z];
  const quad = (...points) => poly(points.map(p => at(...p)));
  return {
    at, // where a point is seen
    quad, // an outline through points
    wire: (...points) => wire(points.map(p => at(...p))),
    size: Z => f / Z, // how long a metre is there
    // Something that stands upright and faces us, `Y` above the floor.
    stand: (X, Z, things, Y = 0) => group(...at(X, Y, Z), f / Z / 100, things),
    // Something flat on the floor: its x to the right, its y away from us.
    floor: (...things) => bend(all(things), (a, b) => at(a / 100, 0, b / 100)),
    // Something flat on a side wall: its x away from us, beginning at Z.
    side: (X, Z, things, Y = 0) => bend(all(things), (a, b) => at(X, Y - b / 100, Z + a / 100)),
    // A box of paper: its front and whatever else can be seen of it. `cast` is the size of its shadow.
    box(X, Y, Z, w, h, d, color, cast = 0) {
      const [R, T, B] = [X + w, Y + h, Z + d];
      const face = (k, ...points) => path(quad(...points), c(shade(color, k)));
      const front = [
        [X, Y, Z],
        [R, Y, Z],
        [R, T, Z],
        [X, T, Z],
      ];
      return all(
        cast && shadow(quad(...front), cast),
        T < eye && face(0.22, [X, T, Z], [R, T, Z], [R, T, B], [X, T, B]),
        Y > eye && face(-0.3, [X, Y, Z], [R, Y, Z], [R, Y, B], [X, Y, B]),
        R < 0 && face(-0.16, [R, Y, Z], [R, T, Z], [R, T, B], [R, Y, B]),
        X > 0 && face(-0.16, [X, Y, Z], [X, T, Z], [X, T, B], [X, Y, B]),
        face(0, ...front),
      );
    },
  };
}
module.exports = { space };
