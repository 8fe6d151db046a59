import { LABEL_HEIGHT, labelColumn, PANEL_HEIGHT, placedCallouts } from "./callouts";

test.each([
  ["front", 348],
  ["back", 348],
  ["front", 300],
] as const)("beside the %s view no label covers another or leaves the panel", (view, width) => {
  const callouts = placedCallouts(view, width);
  for (const side of ["start", "end"]) {
    const centres = callouts.filter((one) => one.side === side).map(({ centre }) => centre);
    expect(centres[0]).toBeGreaterThanOrEqual(LABEL_HEIGHT / 2);
    expect(centres.at(-1)).toBeLessThanOrEqual(PANEL_HEIGHT - LABEL_HEIGHT / 2);
    for (const [index, centre] of centres.slice(1).entries())
      expect(centre - (centres[index] ?? 0)).toBeGreaterThanOrEqual(LABEL_HEIGHT);
  }
  const anchorsLeft = callouts.filter(({ anchorX }) => anchorX < width / 2).map(({ side }) => side);
  expect(new Set(anchorsLeft)).toEqual(new Set(["start"]));
});

test("labels fit the longest word on a narrow phone, and stay beside their lines on a tablet", () => {
  for (const panelWidth of [754, 346, 294]) {
    const { margin, width, lineStart } = labelColumn(panelWidth);
    expect(width).toBeGreaterThan(74);
    expect(lineStart - margin - width).toBe(4);
    expect(width).toBeLessThanOrEqual(100);
  }
});
