import type { Measurement } from "./day/records";
import { hasValue, isObject } from "./values";

/** A reply of the server or the device: the record itself, or an envelope that holds it. */
export type Reply<T> = T | { data?: T | null } | null | undefined;

/** The content of the envelope. An envelope whose `data` is null is returned itself. */
export function unwrap<T>(reply: Reply<T>): T | null {
  if (reply === null || reply === undefined) return null;
  const held = isObject(reply) && "data" in reply ? reply.data : undefined;
  return ((held ?? reply) as T) ?? null;
}

/** The id of the record that a reply is or holds. */
export function idIn(reply: unknown): string | null {
  const record = unwrap(reply);
  return isObject(record) && hasValue(record.id) ? String(record.id) : null;
}

/** The list that a reply is or holds; any other shape is an empty one. */
export function asArray<T>(reply: readonly T[] | { data?: readonly T[] | null } | null | undefined): T[] {
  if (Array.isArray(reply)) return reply;
  const held = isObject(reply) ? reply.data : undefined;
  return Array.isArray(held) ? held : [];
}

const fieldOf = (value: unknown, name: string): unknown => (isObject(value) ? value[name] : undefined);

/** The type of the items that `listNamed` returns. */
type ItemIn<Value, Name extends string> = unknown extends Value
  ? unknown
  : Value extends readonly (infer Item)[]
    ? Item
    : Value extends { [Field in "data" | Name]?: unknown }
      ? ItemIn<Value["data" extends keyof Value ? "data" : Name], Name>
      : never;

/** The list called `name` in a reply: `{ data: { recipes: […] } }`, also without one wrapper or both. */
export function listNamed<Value, Name extends string>(reply: Value, name: Name): ItemIn<Value, Name>[] {
  const data = fieldOf(reply, "data");
  return [reply, data, fieldOf(data, name), fieldOf(reply, name)].find(Array.isArray) ?? [];
}

const textOf = (entry: unknown): string =>
  typeof entry === "string" || typeof entry === "number" ? String(entry) : "";

function inLanguage(names: Record<string, unknown>, language: string): string {
  return textOf(names[language]) || textOf(names.en) || Object.values(names).map(textOf).find(Boolean) || "";
}

/** A name as the server keeps it (plain, by language, or that as JSON text) in the given language. */
export function localizedName(value: unknown, language = "en"): string {
  if (value === null || value === undefined) return "";
  if (isObject(value)) return inLanguage(value, language);
  if (typeof value !== "string") return String(value);
  if (!/^\s*[[{]/.test(value)) return value;
  try {
    return inLanguage(JSON.parse(value), language);
  } catch {
    return value;
  }
}

/** Like `unwrap`, with an empty record for nothing. */
export const statsPayload = <T extends object>(reply: Reply<T>): Partial<T> => unwrap(reply) ?? {};

/** The measurements of a client's progress, wherever in the reply they stand. */
export function progressMeasurements(reply: unknown): Measurement[] {
  const payload = unwrap(reply);
  if (!isObject(payload)) return [];
  const { measurements, data } = payload;
  const inner = isObject(data) ? data.measurements : undefined;
  return [measurements, inner, data].find(Array.isArray) ?? [];
}
