// Where a record is copied or sent field by field, a forgotten one would be lost in silence. So these ask for each, and
// what is left out on purpose is named.

/** A copy with all fields of a record, also those without a value. */
export type AllFields<Item, LeftOut extends keyof Item = never> = {
  [Field in Exclude<keyof Item, LeftOut>]: Item[Field];
};

/** The names of all these fields: `allFields<Exclude<keyof Day, "id">>({ steps: true, notes: true })`. */
export const allFields = <Field extends string = never>(
  names: Record<NoInfer<Field>, true>,
): readonly Field[] => Object.keys(names) as Field[];
