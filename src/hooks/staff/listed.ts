import { clients } from "@/data/server/endpoints/clients";
import type { Listed } from "@/domain/records";
import { asArray } from "@/domain/replies";

export interface ListParams {
  limit: number;
}

/** What is made may stand anywhere in its list, so the first page alone doesn't tell whether it is there. */
export async function wholeList<Row>(
  read: (params: ListParams) => Promise<Listed<Row>>,
): Promise<Listed<Row>> {
  const first = await read({ limit: 200 });
  const { total } = first;
  return total && total > asArray(first).length ? read({ limit: total }) : first;
}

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
