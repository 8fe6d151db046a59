import type { QueryKey } from "@tanstack/react-query";
import { clients } from "@/data/server/endpoints/clients";
import type { Listed } from "@/domain/records";

interface ListParams {
  limit: number;
}

/** A list of the server's that may be long. All that is read of it has a key that begins with this one. */
export interface LongList<Row> {
  queryKey: QueryKey;
  read: (params: ListParams) => Promise<Listed<Row>>;
}

export const FIRST_PAGE: ListParams = { limit: 200 };

/** All of a list. `known` is how many there were when somebody looked last. */
export const wholeList = <Row>({ queryKey, read }: LongList<Row>, known = FIRST_PAGE.limit) => ({
  queryKey: [...queryKey, "whole"],
  read: async () => {
    const list = await read({ limit: known });
    const { total } = list;
    return total && total > known ? read({ limit: total }) : list;
  },
});

interface Account {
  email?: string | null;
}

const asTyped = ({ email }: Account) => (email ?? "").trim().toLowerCase();

/** An address belongs to one account only. */
export const sameAddress = (stored: Account, sent: Account): boolean => asTyped(stored) === asTyped(sent);

interface ClientChanges {
  name?: string;
  phone?: string | null;
  password?: string;
  coachId?: string | null;
}

/** Brings a new client's account up to what was typed last. It can get another coach, but not none. */
export const changeNewClient = (id: string, { name, phone, password, coachId }: ClientChanges) =>
  clients.update(id, { name, phone, password, coachId: coachId ?? undefined });
