import { startedRightToLeft } from "@/platform/layout-direction";

/** A name within a sentence: one in another script must not turn the words around it about. */
export const isolated = (name: string): string => `\u2068${name}\u2069`;

const INTERFACE_WAY = startedRightToLeft ? "\u200F" : "\u200E";

/** Short facts on one line. They follow each other as the interface runs, whatever script each is written in. */
export function factsOnOneLine(facts: readonly (string | null | undefined | false)[]): string {
  const line = facts.flatMap((fact) => (fact ? isolated(fact) : [])).join(" · ");
  return line && INTERFACE_WAY + line;
}
