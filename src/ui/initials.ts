/** The words of a name, each split into code points, so that no surrogate pair is cut in half. */
const wordsOf = (name: unknown): string[][] =>
  typeof name === "string"
    ? name
        .normalize("NFC")
        .split(/\s+/)
        .filter(Boolean)
        .map((word) => [...word])
    : [];

/** The first letters of the first two words, or the first two of a single one. */
export function initialsOf(name: unknown): string {
  const [first = [], second] = wordsOf(name);
  const initials = second ? [first[0], second[0]] : first.slice(0, 2);
  return initials.join("").toUpperCase() || "?";
}

/** The first letters of the first two words: a single word gives one, no word gives none. */
export const firstLettersOf = (name: unknown): string =>
  wordsOf(name)
    .slice(0, 2)
    .map(([letter]) => letter)
    .join("")
    .toUpperCase();
