/** Servers may store numbers as strings, and empty values as null. */
const plain = (value: unknown): unknown => {
  if (value === null || value === undefined) return "";
  if (typeof value !== "object") return String(value);
  return Object.entries(value)
    .map(([name, part]) => `${name}: ${JSON.stringify(plain(part))}`)
    .sort()
    .join();
};

/** A record that agrees in everything that was sent. */
export const isWhatWasSent = (stored: object, sent: object): boolean =>
  Object.entries(sent).every(
    ([name, value]) => plain((stored as Record<string, unknown>)[name]) === plain(value),
  );
