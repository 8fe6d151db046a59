import { createContext, use } from "react";
import { alsoSaid } from "./also-said";

/** The name of a row, for its buttons. Every row has a "Delete", so a screen reader says "Delete, Banana". */
export const RowAbout = createContext<string | null | undefined>(null);

/** The `accessibilityValue` that names the row, unless the button's label already does. */
export function useRowAbout(label: string | undefined) {
  const about = use(RowAbout);
  return about && !label?.includes(about) ? alsoSaid(about) : undefined;
}
