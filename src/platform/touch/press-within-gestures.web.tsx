import type { ReactElement } from "react";

/**
 * In a browser the button gets a click anyway. A gesture before it could remove the button, and the click would hit
 * what lies beneath.
 */
export const PressWithinGestures = ({ children }: { onPress: () => void; children: ReactElement }) =>
  children;
