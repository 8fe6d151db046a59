import { useFreeHeight } from "@/platform/screen/free-height";
import { useFontScaledSize } from "@/ui/font-scaling";

/** The height of a question down to the preselected answer, with its scene and the usual font size. */
const WHOLE_QUESTION = 570;

/**
 * Whether large letters would push the preselected answer out of view, so that it might be saved unseen. Then the scene
 * is left out, and the question's hint follows the answers.
 */
export function useIsCrowded(): boolean {
  const room = useFreeHeight();
  const needed = useFontScaledSize(WHOLE_QUESTION, WHOLE_QUESTION);
  return needed > WHOLE_QUESTION && room < needed;
}
