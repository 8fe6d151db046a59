// For code that copies or sends a record field by field: a forgotten field is a type error instead of silent data loss,
// and fields left out on purpose are named.

/** The record with every key required; the values of optional fields may still be undefined. */
export type AllFields<Item, LeftOut extends keyof Item = never> = {
  [Field in Exclude<keyof Item, LeftOut>]: Item[Field];
};

/** The names of all these fields: `allFields<Exclude<keyof Day, "id">>({ steps: true, notes: true })`. */
export const allFields = <Field extends string = never>(
  names: Record<NoInfer<Field>, true>,
): readonly Field[] => Object.keys(names) as Field[];
