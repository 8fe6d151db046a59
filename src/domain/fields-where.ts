/** The fields of a record for which that holds. */
export const fieldsWhere = <Fields extends object>(
  fields: Fields,
  holds: (field: string, value: unknown) => boolean,
): Partial<Fields> =>
  Object.fromEntries(
    Object.entries(fields).filter(([field, value]) => holds(field, value)),
  ) as Partial<Fields>;
