import type { View } from "react-native";
import { blockTyping } from "@/platform/accessibility/inert";

/** Props for the view around fields that are being saved: they block edits, which would come too late and be lost. */
export const lockedWhile = (isSaving: boolean) => ({
  ref: (element: View | null) => blockTyping(element, isSaving),
  // Not "auto": in browsers that would enable touches even within a sheet that takes none.
  pointerEvents: isSaving ? ("none" as const) : undefined,
});
