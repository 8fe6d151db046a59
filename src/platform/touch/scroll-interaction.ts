import type { ScrollViewProps } from "react-native";

/** For a scroll view whose position the app restores: reports that the user touches it, before anything moves. */
export const scrollInteractionProps = (onHandled: () => void): ScrollViewProps => ({
  onTouchStart: onHandled,
});
