import { type Translate, textOr } from "@/i18n/translate";
import { absoluteApiUrl } from "@/platform/server-origin";
import type { LearnTopic } from "./learn-topics";

export interface LearnStep {
  text: string;
  screenshotUrl?: string;
}

interface Source {
  /** The prefix of the guide's text keys. */
  messagePrefix: string;
  /** Folder of the screenshots on the server. */
  screenshotBase?: string;
}

/**
 * The steps of a topic that have a text. A screenshot has the number of its text key, even if earlier steps are
 * missing.
 */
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
