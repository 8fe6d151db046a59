/** Replaces emptied texts by null, which clears the stored ones: missing fields stay unchanged. */
export const emptiedAsNull = <Fields extends object>(
  fields: Fields,
): { [Name in keyof Fields]: Fields[Name] | null } =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, value === "" ? null : value])) as {
    [Name in keyof Fields]: Fields[Name] | null;
  };
