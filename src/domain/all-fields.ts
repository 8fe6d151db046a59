/**
 * The names of a record's fields, as a list that is complete by its type: what a list lacks would be lost where records
 * are copied by it, and neither types nor tests would say so.
 *
 *     const KEPT = allFields<Exclude<keyof Day, "id">>({ steps: true, notes: true });
 */
export const allFields = <Field extends string = never>(
  names: Record<NoInfer<Field>, true>,
): readonly Field[] => Object.keys(names) as Field[];
