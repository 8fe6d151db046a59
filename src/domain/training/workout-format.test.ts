import { type LanguageCode, type Translate, translate } from "@/i18n/translate";
import { workoutSummaryLine } from "./workout-format";

test.each<[LanguageCode, exercises: number, sets: number, string]>([
  ["en", 8, 24, "8 exercises, 24 sets"],
  ["en", 1, 3, "1 exercise, 3 sets"],
  ["de", 1, 1, "1 Übung, 1 Satz"],
  ["ar", 8, 24, "8 تمارين، 24 مجموعة"],
])("a workout in short: %s, %s and %s", (language, exercises, sets, line) => {
  const t: Translate = (key, params) => translate(language, key, params);
  expect(workoutSummaryLine(exercises, sets, t)).toBe(line);
});
