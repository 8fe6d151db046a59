/** A name within a sentence: one in another script must not turn the words around it about. */
export const isolated = (name: string): string => `\u2068${name}\u2069`;
