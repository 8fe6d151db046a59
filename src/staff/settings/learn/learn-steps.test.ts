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
