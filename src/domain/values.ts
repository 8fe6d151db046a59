// What can be said of a value whose form nobody has promised.

/** It has fields to look at. A list counts. */
export const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null;

/** It says something, be it 0 or false: null, undefined and an empty text don't. */
export const isGiven = (value: unknown): boolean => value !== null && value !== undefined && value !== "";

/** Its fields, to be asked for one by one; none of what is no object. */
export const fieldsOf = (value: unknown): Record<string, unknown> => (isObject(value) ? value : {});
