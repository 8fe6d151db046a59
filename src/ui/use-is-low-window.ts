import { useFreeHeight } from "@/platform/screen/free-height";
import { useFontScaleGrowth } from "./font-scaling";

/** At the usual font size … */
const ENOUGH = 800;
/** … of which this much is text. */
const TEXTS = 420;

/** Whether the window is so low that a large picture would push something important out of view. */
export const useIsLowWindow = (): boolean => useFreeHeight() < ENOUGH + useFontScaleGrowth(TEXTS);
