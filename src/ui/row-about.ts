import { createContext, use } from "react";
import { alsoSaid } from "./also-said";

/** What a row is about. Its buttons say it after their label, for "Delete" stands in every row: "Delete, Banana". */
export const RowAbout = createContext<string | null | undefined>(null);

/** The `accessibilityValue` of a button that says nothing more by itself. */
export function useRowAbout(label: string | undefined) {
  const about = use(RowAbout);
  return about && !label?.includes(about) ? alsoSaid(about) : undefined;
}
