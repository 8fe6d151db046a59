import { isRtlLayout } from "@/platform/text/layout-direction";

/** Isolates a name within a sentence, so that one in another script doesn't reverse the words around it. */
export const bidiIsolated = (name: string): string => `\u2068${name}\u2069`;

/** Begins a line that has to run as the interface does, although its own letters, or none, would decide otherwise. */
export const INTERFACE_WAY = isRtlLayout ? "\u200F" : "\u200E";

/** Joins short facts on one line, in the direction of the interface, whatever script each is written in. */
export function factsOnOneLine(facts: readonly (string | null | undefined | false)[]): string {
  const line = facts.flatMap((fact) => (fact ? bidiIsolated(fact) : [])).join(" · ");
  return line && INTERFACE_WAY + line;
}
