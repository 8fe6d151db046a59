import type { ScrollViewProps } from "react-native";

/** The props by which a scroll view hears that somebody does something in it, before anything moves. */
export const whenHandled = (listener: () => void): ScrollViewProps => ({ onTouchStart: listener });
