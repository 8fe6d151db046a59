// Outlines through points. A list reads "x y, x y, …"; a star before a point makes it a corner.

export const points = (text) =>
  text
    .trim()
    .split(/\s*,\s*/)
    .map((entry) => {
      const [x, y] = entry.replace("*", "").trim().split(/\s+/).map(Number);
      return { x, y, corner: entry.includes("*") };
    });

/** The same points, turned by degrees and set down elsewhere: a hand at its wrist. */
export const placed = (text, { x, y, turn }) => {
  const [cos, sin] = [Math.cos((turn * Math.PI) / 180), Math.sin((turn * Math.PI) / 180)];
  return points(text).map((point) => ({
    ...point,
    x: x + point.x * cos - point.y * sin,
    y: y + point.x * sin + point.y * cos,
  }));
};

export const mirrored = (list) => list.map((point) => ({ ...point, x: -point.x }));

const toward = (from, to) => {
  const length = Math.hypot(to.x - from.x, to.y - from.y) || 1;
  return { x: (to.x - from.x) / length, y: (to.y - from.y) / length, length };
};

const number = (value) => String(Math.round(value * 10) / 10).replace(/^(-?)0\./, "$1.");

/** The same outline a little larger all round. Sharp tips gain no more than twice as much. */
export const grown = (list, by) => {
  const area = list.reduce((sum, from, index) => {
    const to = list[(index + 1) % list.length];
    return sum + from.x * to.y - to.x * from.y;
  }, 0);
  const side = area > 0 ? by : -by;
  return list.map((point, index) => {
    const before = toward(list[(index + list.length - 1) % list.length], point);
    const after = toward(point, list[(index + 1) % list.length]);
    const out = { x: before.y + after.y, y: -before.x - after.x };
    const reach = Math.hypot(out.x, out.y) || 1;
    const far = Math.min(2 / reach, 2) * (side / reach);
    return { ...point, x: point.x + out.x * far, y: point.y + out.y * far };
  });
};

/** A closed curve through the points, round everywhere but at the corners. */
export const closedPath = (list, { x = 0, y = 0, scale = 1 } = {}) => {
  const at = (index) => list[(index + list.length) % list.length];
  const put = (point) => `${number(x + point.x * scale)} ${number(y + point.y * scale)}`;
  let path = `M${put(list[0])}`;
  list.forEach((from, index) => {
    const to = at(index + 1);
    const reach = toward(from, to).length / 3;
    const leave = toward(at(index - 1), to);
    const arrive = toward(from, at(index + 2));
    let first = { x: from.x + leave.x * reach, y: from.y + leave.y * reach };
    let second = { x: to.x - arrive.x * reach, y: to.y - arrive.y * reach };
    // Out of a corner the curve starts towards where it will arrive, so that it bends only once.
    if (from.corner && to.corner) {
      first = from;
      second = to;
    } else if (from.corner) {
      first = { x: (from.x + second.x) / 2, y: (from.y + second.y) / 2 };
    } else if (to.corner) {
      second = { x: (to.x + first.x) / 2, y: (to.y + first.y) / 2 };
    }
    path += `C${put(first)} ${put(second)} ${put(to)}`;
  });
  return `${path}Z`;
};

/** The same path in steps from point to point, which is shorter; `unit` is the finest step. */
export const relative = (path, unit = 0.1) => {
  const count = (value) => Math.round(value / unit);
  const text = (steps) => {
    const value = Number((steps * unit).toFixed(2));
    return String(value).replace(/^(-?)0\./, "$1.");
  };
  const join = (values) => values.join(" ").replace(/ -/g, "-");
  let [x, y] = [0, 0];
  return path.replace(/([MCAZ])([^MCAZ]*)/g, (_, command, rest) => {
    if (command === "Z") return "z";
    const values = rest.trim().split(" ").map(Number);
    const fixed = command === "A" ? values.splice(0, 5) : [];
    const steps = values.map((value, index) => count(value) - (index % 2 ? y : x));
    [x, y] = values.slice(-2).map(count);
    if (command === "M") return `M${join([text(x), text(y)])}`;
    return command.toLowerCase() + join([...fixed, ...steps.map(text)]);
  });
};
