import type { Translate } from "@/i18n/translate";
import { localized, translatedOr } from "./console-texts";

test("a name is given in its language, else in one that has it", () => {
  expect(localized({ en: "", ar: "شوفان" }, "en")).toBe("شوفان");
  expect(localized({ en: "Oats", ar: "شوفان" }, "de")).toBe("Oats");
  expect(localized({ en: "Oats", de: "Hafer" }, "de")).toBe("Hafer");
  expect(localized({ fr: "Avoine" })).toBe("Avoine");
  expect(localized({})).toBe("");
  expect(localized('{"en":"Oats"}')).toBe('{"en":"Oats"}');
});

test("a value that nobody has translated shows as it is", () => {
  const t = ((key: string) => ({ "adminx.foodCategory.nuts": "Nuts", empty: "" })[key] ?? key) as Translate;
  expect(translatedOr(t, "adminx.foodCategory.nuts", "nuts")).toBe("Nuts");
  expect(translatedOr(t, "adminx.foodCategory.algae", "algae")).toBe("algae");
  expect(translatedOr(t, "empty", "something")).toBe("something");
});
