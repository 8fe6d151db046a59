import type { ReactElement } from "react";

/** A browser tells the button as well, by a click, which comes last: what goes at once would leave it to what lies beneath. */
export const PressWithinGestures = ({ children }: { onPress: () => void; children: ReactElement }) =>
  children;
