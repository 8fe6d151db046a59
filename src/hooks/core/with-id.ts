/** The variables of most writes: whose record, and the fields that go as the body. */
export type WithId = { id: string } & Record<string, unknown>;

/** Sends a record's fields to the route of its id; the id itself is no field. */
export const byId =
  <Answer>(send: (id: string, fields: object) => Promise<Answer>) =>
  ({ id, ...fields }: WithId): Promise<Answer> =>
    send(id, fields);
