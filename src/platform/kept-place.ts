import type { ScrollViewProps } from "react-native";

/** For a scroll view whose place the app keeps: it hears that somebody does something in it, before anything moves. */
export const keptPlace = (onHandled: () => void): ScrollViewProps => ({ onTouchStart: onHandled });
