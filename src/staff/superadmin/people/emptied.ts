/** An emptied text clears what is stored; a text that is left out changes nothing. */
export const emptiedAsNull = <Fields extends object>(
  fields: Fields,
): { [Name in keyof Fields]: Fields[Name] | null } =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, value === "" ? null : value])) as {
    [Name in keyof Fields]: Fields[Name] | null;
  };
