import { dropGeometry } from "./drop-geometry";

const WINDOW = { windowWidth: 400, topInset: 24 };

test.each([
  ["left to right", false, 338],
  ["right to left", true, 20],
])("the card grows out of the avatar, %s", (_, isRtl, x) => {
  const { avatar, header, origin, cardTop } = dropGeometry({
    ...WINDOW,
    isRtl,
    anchor: { x, y: 40, width: 42, height: 42 },
  });
  expect(avatar).toEqual({ size: 42, top: 40, start: 338 });
  expect(cardTop).toBe(30);
  expect(origin).toEqual({ x: x + 21 - 12, y: 31 });
  expect(header).toMatchObject({ isLeading: false, paddingTop: 10, paddingStart: 16, paddingEnd: 62 });
  // An unmeasured avatar is assumed to be in the same place.
  expect(dropGeometry({ ...WINDOW, isRtl }).avatar.start).toBe(338);
});

test("an avatar at the start has its name after it", () => {
  const { header } = dropGeometry({
    ...WINDOW,
    isRtl: false,
    anchor: { x: 16, y: 40, width: 34, height: 34 },
  });
  expect(header).toMatchObject({ isLeading: true, paddingStart: 50, paddingEnd: 16 });
});
