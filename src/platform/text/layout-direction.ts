import { I18nManager } from "react-native";

/** Whether this run of the app is laid out right to left. It doesn't change before the next start. */
export const isRtlLayout: boolean = I18nManager.isRTL;

/** Aligns a text to the side where lines begin, whatever the text's own direction. The phone swaps the sides itself. */
export const ALIGN_TO_START: "left" | "right" = "left";

/** The direction of running text. Android goes by a text's first letter all the same. */
export const TEXT_DIRECTION: { writingDirection: "rtl" } | undefined = isRtlLayout
  ? { writingDirection: "rtl" }
  : undefined;

/** The direction of figures, with the same exception: one with an Arabic unit runs as the unit does. */
export const FIGURE_DIRECTION: { writingDirection: "ltr" } | undefined = { writingDirection: "ltr" };

/** Sets the direction for the next start. */
export function setNextDirection(rightToLeft: boolean): void {
  I18nManager.allowRTL(rightToLeft);
  I18nManager.forceRTL(rightToLeft);
}
