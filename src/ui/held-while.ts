import type { View } from "react-native";
import { keepKeysOut } from "@/platform/keyboard-stops";

/** For the view around fields whose values are on their way: it takes no changes, which would come too late and be lost. */
export const heldWhile = (isSaving: boolean) => ({
  ref: (element: View | null) => keepKeysOut(element, isSaving),
  // Not "auto": in the browser that takes touches also within a sheet that takes none.
  pointerEvents: isSaving ? ("none" as const) : undefined,
});
