import { translate } from "@/i18n/translate";
import {
  isCoveredByKeys,
  parseSpecializationKeys,
  serializeSpecializationKeys,
  specializationDisplayLabel,
} from "./coach-specialization";

test.each([
  ["strength & conditioning; soccer | Yoga, yoga", ["strength", "football", "yoga"], true],
  ["personalTraining, Personal Training", ["personalTraining"], true],
  ["PersonalTraining", [], false],
  ["Pregnancy and after, yoga", ["yoga"], false],
  [" ,; ", [], true],
  [["yoga", "chess", "yoga"], ["yoga", "yoga"], null],
  [null, [], null],
])("reads %j", (stored, keys, isCovered) => {
  expect(parseSpecializationKeys(stored)).toEqual(keys);
  if (typeof stored === "string") expect(isCoveredByKeys(stored)).toBe(isCovered);
});

test("stores keys alone, and nothing for none", () => {
  expect(serializeSpecializationKeys(["yoga", "chess", "strength"])).toBe("yoga, strength");
  expect([["chess"], [], "yoga", undefined].map(serializeSpecializationKeys)).toEqual(["", null, null, null]);
});

test("shows an older free text as it was entered", () => {
  const shown = (value: unknown) => specializationDisplayLabel(value, (key) => translate("de", key));
  expect(shown("soccer, strength")).toBe("Fußball, Krafttraining");
  expect([" Chess boxing ", 7].map(shown)).toEqual(["Chess boxing", ""]);
});
