import { type Dictionary, dictionaryOf, type LanguageCode } from "./dictionaries";
import { translate } from "./translate";

const en = dictionaryOf("en");
const others = { de: dictionaryOf("de"), ar: dictionaryOf("ar") };

const isSingular = (key: string) => key.endsWith("_one");
const general = (texts: Dictionary) => Object.keys(texts).filter((key) => !isSingular(key));
const placeholders = (text: unknown) => [...new Set(String(text).match(/\{\w+\}/g))].sort();

// German writes the plural for a count of 1 as well, but for these.
const GERMAN_SINGULARS = [
  "coach.assignRoutine.setsLabel",
  "coach.clientHub.clientForDays",
  "coach.clientHub.clientForMonths",
  "coach.clientHub.clientForYears",
  "coach.clientHub.supplementsPerDay",
  "recipes.servingsCount",
  "progress.strength.setCount",
  "app.library.program.routineCount",
  "app.library.routine.exerciseCount",
  "app.day.lastValueAge",
  "offline.daysLeft",
  "app.train.poster.minutesSpoken",
  "app.train.poster.exercisesLabel",
  "app.train.poster.setsLabel",
  "app.workoutSession.intro",
  "app.workout.setCount",
  "app.searchSheet.scan.loggedDescription",
  "app.nutritionScreen.poster.itemsLabel",
  "company.offers.sent",
];

describe.each(Object.entries(others))("%s", (language, texts) => {
  test("has the English keys", () => {
    expect(general(texts)).toEqual(general(en));
  });

  test("names the same placeholders", () => {
    const different = general(en).filter(
      (key) => String(placeholders(texts[key])) !== String(placeholders(en[key])),
    );
    expect(different).toEqual([]);
  });

  test("has the singular keys that belong to it", () => {
    const expected = Object.keys(en).filter(isSingular);
    const own = Object.keys(texts).filter(isSingular);
    const german = expected.filter(
      (key) => key.startsWith("mobile.") || GERMAN_SINGULARS.includes(key.slice(0, -"_one".length)),
    );
    expect(own).toEqual(language === "de" ? german : expected);
  });
});

describe.each(Object.entries({ en, ...others }))("every text of %s", (_language, texts) => {
  const those = (wrong: (text: string, key: string) => boolean) =>
    Object.keys(texts).filter((key) => wrong(String(texts[key]), key));

  test("says something, in the digits 0 to 9", () => {
    expect(those((text) => text.trim() === "")).toEqual([]);
    expect(those((text) => /[\u0660-\u0669\u06F0-\u06F9]/.test(text))).toEqual([]);
  });

  test("stands in the order of its keys, a singular beside its general form", () => {
    expect(Object.keys(texts)).toEqual(Object.keys(texts).sort());
    expect(those((_text, key) => isSingular(key) && !(key.slice(0, -"_one".length) in texts))).toEqual([]);
  });

  test("is no group of texts as well", () => {
    const parents = (key: string) => [...key.matchAll(/\./g)].map(({ index }) => key.slice(0, index));
    expect(those((_text, key) => parents(key).some((parent) => parent in texts))).toEqual([]);
  });

  test("names the server where it speaks of it", () => {
    expect(texts["mobile.openWeb"]).toContain("app.korvane.example");
    expect(those((text) => text.includes("{host}"))).toEqual([]);
  });
});

test("blanks and marks that are easily lost in editing are there", () => {
  expect([en, others.de, others.ar].map((texts) => texts["app.train.poster.spokenJoiner"])).toEqual([
    " and ",
    " und ",
    " و",
  ]);
  expect([en, others.de].map((texts) => texts["app.train.poster.titleJoiner"])).toEqual([" & ", " & "]);
  for (const key of ["coach.clientDetail.weightUp", "coach.clientDetail.weightDown"])
    expect(String(others.ar[key]).startsWith("\u200E")).toBe(true);
});

test.each<[LanguageCode, Parameters<typeof translate>[1], number | string, string]>([
  ["de", "recipes.servingsCount", 1, "1 Portion"],
  ["de", "recipes.servingsCount", 4, "4 Portionen"],
  ["de", "app.day.exerciseCount", 1, "1 Übungen"],
  ["ar", "mobile.exercisePicker.showCount", "1", "اعرض تمريناً واحداً"],
  ["ar", "mobile.exercisePicker.showCount", 7, "اعرض 7 تمرين"],
])("%s %s %s", (language, key, count, text) => {
  expect(translate(language, key, { count })).toBe(text);
});
