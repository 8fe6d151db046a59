// Changes to cached replies keep the form that the reply has: bare, or an envelope with other fields beside `data`.

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** Changes the list that a cached reply is or holds. What was never read stays unread. */
export const inList =
  <Item>(change: (items: Item[]) => Item[]) =>
  <Value>(reply: Value | undefined): Value | undefined => {
    if (Array.isArray(reply)) return change(reply) as Value;
    if (isRecord(reply) && Array.isArray(reply.data)) return { ...reply, data: change(reply.data) };
    return reply;
  };

/** Changes the record that a cached reply is or holds. */
export const inRecord =
  <Item extends object>(change: (record: Item) => Item) =>
  <Value>(reply: Value | undefined): Value | undefined => {
    if (!isRecord(reply)) return reply;
    return (
      isRecord(reply.data) ? { ...reply, data: change(reply.data as Item) } : change(reply as Item)
    ) as Value;
  };
