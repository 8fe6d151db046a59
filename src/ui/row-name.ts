import { createContext, use } from "react";
import { spokenValue } from "./spoken-value";

/** The name of a row, for its buttons. Every row has a "Delete", so a screen reader says "Delete, Banana". */
export const RowName = createContext<string | null | undefined>(null);

/** The `accessibilityValue` that names the row, unless the button's label already does. */
export function useSpokenRowName(label: string | undefined) {
  const about = use(RowName);
  return about && !label?.includes(about) ? spokenValue(about) : undefined;
}
