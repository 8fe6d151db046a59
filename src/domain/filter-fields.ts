/** The fields of a record for which `holds` is true. */
export const filterFields = <Fields extends object>(
  fields: Fields,
  holds: (field: string, value: unknown) => boolean,
): Partial<Fields> =>
  Object.fromEntries(
    Object.entries(fields).filter(([field, value]) => holds(field, value)),
  ) as Partial<Fields>;
