/** The first letters of the first two words, or the first two of a single one. */
export function initialsOf(name: unknown): string {
  const words = typeof name === "string" ? name.normalize("NFC").split(/\s+/).filter(Boolean) : [];
  // Spread into whole characters: half an emoji is none.
  const [first = [], second] = words.map((word) => [...word]);
  const initials = second ? [first[0], second[0]] : first.slice(0, 2);
  return initials.join("").toUpperCase() || "?";
}
