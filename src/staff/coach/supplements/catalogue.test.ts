import { itemFrom, itemToPayload, NEW_ITEM } from "./catalogue-item";
import { mergedSupplements } from "./use-coach-supplement-catalogue";

const sent = (payload: object) => JSON.parse(JSON.stringify(payload));

test("emptied fields are sent as null for an existing supplement, and left out for a new one", () => {
  const greens = { id: "greens", name: { en: "Greens", de: "Grünes" }, brand: "Roth", dosage: "1 scoop" };
  const emptied = { ...itemFrom(greens), brand: " ", dosage: "", category: "" };
  expect(sent(itemToPayload(emptied, false))).toEqual({
    name: { en: "Greens", de: "Grünes" },
    brand: null,
    category: "general",
    dosage: null,
    status: "approved",
  });
  expect(sent(itemToPayload({ ...NEW_ITEM, nameEn: "Greens" }, true))).toEqual({
    name: { en: "Greens" },
    category: "general",
    status: "approved",
  });
  // A plain name belongs to no language.
  expect(itemFrom({ name: "Greens" }).nameEn).toBe("");
});

test("a supplement in both lists keeps its position in the first one, with the data of the second", () => {
  const team = [{ id: "a", brand: "team" }, { id: "b" }];
  expect(mergedSupplements(team, [{ id: "c" }, { id: "a", brand: "catalogue" }])).toEqual([
    { id: "a", brand: "catalogue" },
    { id: "b" },
    { id: "c" },
  ]);
});
