import { translate } from "@/i18n/translate";
import {
  parseSpecializationKeys,
  serializeSpecializationKeys,
  specializationDisplayLabel,
} from "./coach-specialization";

test.each([
  ["strength & conditioning; soccer | Yoga, yoga", ["strength", "football", "yoga"]],
  ["personalTraining, Personal Training", ["personalTraining"]],
  ["PersonalTraining", []],
  ["Pregnancy and after, yoga", ["yoga"]],
  [" ,; ", []],
  [
    ["yoga", "chess", "yoga"],
    ["yoga", "yoga"],
  ],
  [null, []],
])("reads %j", (stored, keys) => {
  expect(parseSpecializationKeys(stored)).toEqual(keys);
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
