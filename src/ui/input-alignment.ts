import { startedRightToLeft } from "@/platform/layout-direction";

/** An input knows only the two sides, and its classes can't win over its style. */
export function inputAlignment(className = "", isLeftToRight = false) {
  if (/(^|\s)text-center(\s|$)/.test(className)) return "center";
  return startedRightToLeft && !isLeftToRight ? "right" : "left";
}
