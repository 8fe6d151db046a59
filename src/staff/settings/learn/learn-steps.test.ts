import { dictionaryOf } from "@/i18n/dictionaries";
import type { Translate } from "@/i18n/translate";
import { stepsOf } from "./learn-steps";

const TEXTS: Record<string, string> = {
  "guide.topics.leads.step1": "First",
  "guide.topics.leads.step3": "Last",
};
const t = ((key: string) => TEXTS[key] ?? key) as Translate;
const topic = { id: "leads", stepCount: 4, hasScreenshots: true };

test("a step without a text is left out, and the others keep their pictures", () => {
  const steps = stepsOf(t, topic, { messagePrefix: "guide", screenshotBase: "/learn/coach" });
  expect(steps.map(({ text, screenshotUrl }) => `${text} ${screenshotUrl?.replace(/.*\//, "")}`)).toEqual([
    "First leads-step1.png",
    "Last leads-step3.png",
  ]);
});

test("a guide without pictures asks for none", () => {
  const steps = stepsOf(t, topic, { messagePrefix: "guide" });
  expect(steps).toEqual([{ text: "First" }, { text: "Last" }]);
});

test.each<["de" | "ar", RegExp]>([
  ["de", /„([^“]+)“/g],
  ["ar", /«([^»]+)»/g],
])("every text that the guides quote exists in the app (%s)", (language, quoted) => {
  const texts = Object.entries(dictionaryOf(language));
  const shown = new Set(texts.map(([, text]) => text));
  const named = texts
    .filter(([key]) => key.includes("settings.learn."))
    .flatMap(([, text]) => [...String(text).matchAll(quoted)].map(([, name = ""]) => name));
  expect(named.length).toBeGreaterThan(20);
  expect(named.filter((name) => !shown.has(name))).toEqual([]);
});
