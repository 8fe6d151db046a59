import type { ViewProps } from "react-native";

/** A phone's screen reader steps a control by its own gestures. */
export const steppedByArrowKeys = (_step: (direction: 1 | -1) => void): ViewProps => ({});
