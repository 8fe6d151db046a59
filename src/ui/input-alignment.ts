import { isRtlLayout } from "@/platform/text/layout-direction";

/** The `textAlign` of an input, which has no "start", and whose style overrides its classes. */
export function inputAlignment(className = "", isLeftToRight = false) {
  if (/(^|\s)text-center(\s|$)/.test(className)) return "center";
  return isRtlLayout && !isLeftToRight ? "right" : "left";
}
