// Helpers for values of unknown type.

/** Whether a value has fields. An array counts, too. */
export const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null;

/** Whether a value is there: anything but null, undefined and an empty text, so 0 and false count. */
export const hasValue = (value: unknown): boolean => value !== null && value !== undefined && value !== "";

/** The value as an object with unknown fields; an empty one if it is no object. */
export const asRecord = (value: unknown): Record<string, unknown> => (isObject(value) ? value : {});
