import { type Dictionary, dictionaryOf, type LanguageCode } from "./dictionaries";
import { type Translate, translate } from "./translate";

const en = dictionaryOf("en");
const others = { de: dictionaryOf("de"), ar: dictionaryOf("ar") };

const isSingular = (key: string) => key.endsWith("_one");
const isArabicPlural = (key: string) => key.endsWith("_many");
const isForm = (key: string) => isSingular(key) || isArabicPlural(key);
const general = (texts: Dictionary) => Object.keys(texts).filter((key) => !isForm(key));
const placeholders = (text: unknown) => [...new Set(String(text).match(/\{\w+\}/g))].sort();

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

  test("has a form for 1 wherever English has one, and Arabic alone one for many", () => {
    const own = Object.keys(texts);
    expect(own.filter(isSingular)).toEqual(Object.keys(en).filter(isSingular));
    expect(own.some(isArabicPlural)).toBe(language === "ar");
  });
});

describe.each(Object.entries({ en, ...others }))("every text of %s", (_language, texts) => {
  const those = (wrong: (text: string, key: string) => boolean) =>
    Object.keys(texts).filter((key) => wrong(String(texts[key]), key));

  test("says something, in the digits 0 to 9", () => {
    expect(those((text) => text.trim() === "")).toEqual([]);
    expect(those((text) => /[\u0660-\u0669\u06F0-\u06F9]/.test(text))).toEqual([]);
  });

  test("stands in the order of its keys, each form for a number beside the general text", () => {
    expect(Object.keys(texts)).toEqual(Object.keys(texts).sort());
    expect(those((_text, key) => isForm(key) && !(key.replace(/_\w+$/, "") in texts))).toEqual([]);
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
  ["de", "app.day.exerciseCount", 1, "1 Übung"],
  ["de", "app.day.exerciseCount", 2, "2 Übungen"],
  ["ar", "mobile.exercisePicker.showCount", "1", "اعرض تمريناً واحداً"],
  ["ar", "mobile.exercisePicker.showCount", 7, "اعرض 7 تمرين"],
  ["ar", "app.day.exerciseCount", 0, "0 تمارين"],
  ["ar", "app.day.exerciseCount", 1, "تمرين واحد"],
  ["ar", "app.day.exerciseCount", 2, "2 تمارين"],
  ["ar", "app.day.exerciseCount", 3, "3 تمارين"],
  ["ar", "app.day.exerciseCount", 10, "10 تمارين"],
  ["ar", "app.day.exerciseCount", 11, "11 تمرين"],
  ["ar", "app.day.exerciseCount", "15", "15 تمرين"],
  ["ar", "app.day.exerciseCount", 15.5, "15.5 تمارين"],
  ["ar", "app.day.exerciseCount", 100, "100 تمرين"],
  ["ar", "app.day.exerciseCount", 101, "101 تمرين"],
  ["ar", "app.day.exerciseCount", 103, "103 تمارين"],
])("%s %s %s", (language, key, count, text) => {
  expect(translate(language, key, { count })).toBe(text);
});

test("a text with a form for 1 asks how many there are", () => {
  const t: Translate = (key, params) => translate("en", key, params);
  expect(t("app.day.exerciseCount", { count: 1 })).toBe("1 exercise");
  // @ts-expect-error Without the number it would read "1 exercises".
  t("app.day.exerciseCount");
  // @ts-expect-error The number has to be called `count` or `n`.
  t("app.workoutSession.completeBody", { sets: 1, duration: "12:40" });
});
