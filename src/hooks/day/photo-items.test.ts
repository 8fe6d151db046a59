import {
  comparisonOf,
  type DevicePhoto,
  latestPhotoOf,
  photosOnDeviceOf,
  progressPhotoItems,
} from "./photo-items";

const device = (pendingPhotoId: string, fields: Partial<DevicePhoto> = {}): DevicePhoto => ({
  id: `pending-${pendingPhotoId}`,
  pendingPhotoId,
  angle: null,
  createdAt: "2026-05-01T10:00:00Z",
  measurementId: null,
  clientId: null,
  local: true,
  localOnly: true,
  ...fields,
});

test("a coach sees of the photos on their phone only those of the client", () => {
  const photos = [device("a", { clientId: "ann" }), device("b", { clientId: "bob" }), device("c")];
  const seen = (clientId: string | undefined, variant: "client" | "coach") =>
    photosOnDeviceOf(photos, clientId, variant).map(({ pendingPhotoId }) => pendingPhotoId);
  expect([seen("ann", "coach"), seen("ann", "client"), seen(undefined, "client")]).toEqual([
    ["a"],
    ["a", "c"],
    ["a", "b", "c"],
  ]);
});

test("the latest photo of an angle is the newest that can be shown, on the phone or on the server", () => {
  const onServer = (date: string, url?: string) => ({
    id: date,
    date,
    photos: [{ id: date, angle: "back", url }],
  });
  const items = progressPhotoItems(
    [
      device("side", { angle: "side_left" }),
      device("back", { angle: "back", createdAt: "2026-04-10T10:00:00Z" }),
    ],
    [onServer("2026-05-01"), onServer("2026-04-20", "/april"), onServer("2026-03-01", "/march")],
  );
  const latest = (angle: "back" | "side_left" | "front", from = items) => latestPhotoOf(from, angle)?.id;
  expect([latest("side_left"), latest("back"), latest("front")]).toEqual([
    "pending-side",
    "2026-04-20",
    undefined,
  ]);
  expect(
    latest(
      "back",
      items.filter(({ url }) => url !== "/april"),
    ),
  ).toBe("pending-back");
});

test("the first photo is compared with the latest, unless others were chosen that still exist", () => {
  const day = (date: string, ...photos: [id: string, angle: string | null][]) => ({
    id: date,
    date,
    photos: photos.map(([id, angle]) => ({ id, angle, url: `/${id}` })),
  });
  const items = progressPhotoItems(
    [device("new")],
    [
      day("2026-03-01", ["march", "front"], ["side", "side_left"]),
      day("2026-02-01", ["february", null], ["side 2", "side_left"]),
      day("2026-01-01", ["january", "front"], ["back", "back"]),
    ],
  );
  const pair = (choice: { angle?: "front" | "back" | "side_left"; beforeId?: string; afterId?: string }) => {
    const found = comparisonOf(items, { angle: "front", beforeId: "", afterId: "", ...choice });
    return [found?.angle, found?.before?.id, found?.after?.id];
  };
  expect(comparisonOf(items, { angle: "front", beforeId: "", afterId: "" })?.angles).toEqual([
    "front",
    "side_left",
  ]);
  expect(pair({})).toEqual(["front", "january", "pending-new"]);
  expect(pair({ beforeId: "february", afterId: "march" })).toEqual(["front", "february", "march"]);
  expect(pair({ beforeId: "gone", afterId: "january" })).toEqual(["front", "january", "pending-new"]);
  expect(pair({ beforeId: "pending-new" })).toEqual(["front", "pending-new", "march"]);
  expect(pair({ angle: "side_left" })).toEqual(["side_left", "side 2", "side"]);
  expect(pair({ angle: "back" })[0]).toBe("front");
  expect(comparisonOf(items.slice(0, 1), { angle: "front", beforeId: "", afterId: "" })).toBeNull();
});

test("of two photos of one day the one added later is newer, on the phone or on the server", () => {
  const stored = (id: string, uploadedAt: string) => ({ id, angle: "front", url: `/${id}`, uploadedAt });
  const orderOf = (onDevice: Partial<DevicePhoto>, ...photos: ReturnType<typeof stored>[]) => {
    const items = progressPhotoItems([device("here", onDevice)], [{ id: "may", date: "2026-05-04", photos }]);
    const found = comparisonOf(items, { angle: "front", beforeId: "", afterId: "" });
    expect(latestPhotoOf(items, "front")).toBe(found?.after);
    return found?.photos.map(({ id }) => id);
  };
  const morning = { createdAt: "2026-05-04T07:00:00" };
  const [noon, evening] = [stored("noon", "2026-05-04T12:00:00"), stored("evening", "2026-05-04T19:00:00")];
  expect(orderOf(morning, noon, evening)).toEqual(["pending-here", "noon", "evening"]);
  expect(orderOf({ createdAt: "2026-05-04T15:00:00" }, noon, evening)).toEqual([
    "noon",
    "pending-here",
    "evening",
  ]);
  // Taken on Wednesday, for Monday's check-in.
  const late = { ...morning, addedAt: "2026-05-06T07:00:00" };
  expect(orderOf(late, stored("tuesday", "2026-05-05T12:00:00"))).toEqual(["tuesday", "pending-here"]);
  // Days are compared before times.
  expect(orderOf({ createdAt: "2026-05-03T21:00:00" }, noon)).toEqual(["pending-here", "noon"]);
  expect(orderOf({ createdAt: "2026-05-05T01:00:00" }, stored("sent late", "2026-05-09T12:00:00"))).toEqual([
    "sent late",
    "pending-here",
  ]);
});
