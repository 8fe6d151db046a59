import { Children, type ReactNode } from "react";

/** The children as one text, if they are nothing but text: "Save {count}" arrives in pieces. */
export function textOf(children: ReactNode): string | null {
  const pieces = Children.toArray(children);
  const isText = pieces.length > 0 && pieces.every((piece) => ["string", "number"].includes(typeof piece));
  return isText ? pieces.join("") : null;
}

/** Where a line may end: at a space, or after the hyphen of a long compound. */
const LINE_END = /\s|\p{L}{4}-\p{L}{4}/u;

/** Whether it is a single word, which can't wrap without breaking. */
export const isOneWord = (children: ReactNode): boolean => !LINE_END.test(textOf(children) ?? " ");
