// Clips closed curves to a circle, so that a picture needs no clip path: browsers don't draw what refers by id to an
// element of a hidden screen, and hidden screens stay in the document.

const TAU = 2 * Math.PI;
const mix = (a, b, t) => [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t];

const split = ([a, b, c, d], t) => {
  const [ab, bc, cd] = [mix(a, b, t), mix(b, c, t), mix(c, d, t)];
  const [abc, bcd] = [mix(ab, bc, t), mix(bc, cd, t)];
  const middle = mix(abc, bcd, t);
  return [
    [a, ab, abc, middle],
    [middle, bcd, cd, d],
  ];
};

const STEPS = 24;

/** The curve in pieces that lie wholly inside or wholly outside of the unit circle. */
const pieces = (curve) => {
  const outside = (t) => Math.hypot(...split(curve, t)[0][3]) > 1;
  for (let step = 1; step <= STEPS; step++) {
    const from = (step - 1) / STEPS;
    let [low, high] = [from, step / STEPS];
    if (outside(low) === outside(high)) continue;
    for (let round = 0; round < 30; round++) {
      const middle = (low + high) / 2;
      if (outside(middle) === outside(from)) low = middle;
      else high = middle;
    }
    if (low < 1e-6 || high > 1 - 1e-6) continue;
    const [head, tail] = split(curve, high);
    return [{ curve: head, outside: outside(from) }, ...pieces(tail)];
  }
  return [{ curve, outside: outside(0.5) }];
};

const turned = ([a, , , d]) => {
  const angle = Math.atan2(d[1], d[0]) - Math.atan2(a[1], a[0]);
  return angle > Math.PI ? angle - TAU : angle < -Math.PI ? angle + TAU : angle;
};

/**
 * The path (of absolute curves only) inside the circle, in a square box of the given size that the circle fills.
 * Where the outline leaves the circle, its way outside is followed along the rim.
 */
export const cutToCircle = (path, { x, y, r, size }) => {
  const numbers = path.match(/-?\d*\.?\d+/g).map(Number);
  const all = [];
  for (let i = 0; i < numbers.length; i += 2) all.push([(numbers[i] - x) / r, (numbers[i + 1] - y) / r]);
  const curves = [];
  for (let i = 0; i + 3 < all.length; i += 3) curves.push(all.slice(i, i + 4));
  const parts = curves.flatMap(pieces);
  const start = parts.findIndex((part, index) => !part.outside && parts.at(index - 1).outside);
  if (start < 0 && parts[0].outside) return null;
  const ordered = start < 0 ? parts : [...parts.slice(start), ...parts.slice(0, start)];

  const number = (value) => String(Math.round((value + 1) * size * 5) / 10);
  const put = (point) => point.map(number).join(" ");
  let text = `M${put(ordered[0].curve[0])}`;
  let angle = 0;
  ordered.forEach((part, index) => {
    if (!part.outside) {
      text += `C${part.curve.slice(1).map(put).join(" ")}`;
      return;
    }
    angle += turned(part.curve);
    const next = ordered[index + 1];
    if (next?.outside) return;
    const to = part.curve[3];
    const radius = size / 2;
    text += `A${radius} ${radius} 0 ${Math.abs(angle) > Math.PI ? 1 : 0} ${angle > 0 ? 1 : 0} ${put(to)}`;
    angle = 0;
  });
  return `${text}Z`;
};
