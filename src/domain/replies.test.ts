import { asArray, localizedName, progressMeasurements, unwrap } from "./replies";

test("an envelope is opened, unless it holds nothing", () => {
  const empty = { success: true, data: null };
  expect(unwrap({ data: { id: "a" } })).toEqual({ id: "a" });
  expect(unwrap({ id: "a" })).toEqual({ id: "a" });
  expect(unwrap({ data: 0 })).toBe(0);
  expect(unwrap(empty)).toBe(empty);
  expect(unwrap(null)).toBeNull();
});

test("only a list, bare or in data, is a list", () => {
  expect(asArray([1])).toEqual([1]);
  expect(asArray({ data: [1] })).toEqual([1]);
  expect(asArray({ data: { items: [1] } } as never)).toEqual([]);
  expect(asArray("abc" as never)).toEqual([]);
});

test.each([
  [{ en: "Apple", de: "Apfel" }, "de", "Apfel"],
  ['{"en":"Apple","de":"Apfel"}', "de", "Apfel"],
  ['{"en":"Apple","de":"Apfel"}', "ar", "Apple"],
  [{ en: "", de: "", ar: "تفاح" }, "de", "تفاح"],
  [{ de: "" }, "de", ""],
  ["42", "en", "42"],
  ["null", "en", "null"],
  ["{broken", "en", "{broken"],
  [7, "en", "7"],
  [undefined, "en", ""],
])("the name %p in %p is %p", (name, language, text) => {
  expect(localizedName(name, language)).toBe(text);
});

test("measurements are found wherever a progress reply keeps them", () => {
  const list = [{ id: "m" }];
  const replies = [
    { measurements: list },
    { data: { measurements: list } },
    { data: { data: { measurements: list } } },
    { data: { data: list } },
  ];
  for (const reply of replies) expect(progressMeasurements(reply)).toBe(list);
  for (const reply of [{ data: list }, list, null]) expect(progressMeasurements(reply)).toEqual([]);
});
