import { type Translate, textOr } from "@/i18n/translate";
import { absoluteApiUrl } from "@/platform/server-origin";
import type { LearnTopic } from "./learn-topics";

export interface LearnStep {
  text: string;
  screenshotUrl?: string;
}

interface Source {
  /** Where the guide's texts stand in the dictionaries. */
  messagePrefix: string;
  /** The server's folder of pictures. */
  screenshotBase?: string;
}

/** The steps of a topic that somebody has written. A picture keeps the number of its text, whichever are missing. */
export function stepsOf(
  t: Translate,
  { id, stepCount, hasScreenshots }: LearnTopic,
  { messagePrefix, screenshotBase }: Source,
): LearnStep[] {
  return Array.from({ length: stepCount }, (_, index) => {
    const step = `step${index + 1}`;
    const picture = screenshotBase && hasScreenshots && absoluteApiUrl(`${screenshotBase}/${id}-${step}.png`);
    return {
      text: textOr(t, `${messagePrefix}.topics.${id}.${step}`, ""),
      screenshotUrl: picture || undefined,
    };
  }).filter(({ text }) => text);
}
