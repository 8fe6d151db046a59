// How the key-value stores write keys and values as text. Stored data rely on it.
const JSON_KEY = "\u0000json:";

export const encodeKey = (key: unknown): string =>
  typeof key === "string" ? key : JSON_KEY + JSON.stringify(key);

export const decodeKey = (stored: string): unknown =>
  stored.startsWith(JSON_KEY) ? JSON.parse(stored.slice(JSON_KEY.length)) : stored;

/** JSON turns a date into text before a replacer sees it, so the replacer looks at the holder instead. */
export function encodeValue(value: unknown): string {
  const json = JSON.stringify(value, function (this: Record<string, unknown>, key, written) {
    const original = this[key];
    return original instanceof Date ? { __kvType: "Date", value: original.toISOString() } : written;
  });
  return json ?? "null";
}

export function decodeValue(stored: string): unknown {
  try {
    return JSON.parse(stored, (_key, value) => (value?.__kvType === "Date" ? new Date(value.value) : value));
  } catch {
    return stored;
  }
}
