import type { QueryKey } from "@tanstack/react-query";
import { clients } from "@/data/server/endpoints/clients";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { fieldsWhere } from "@/domain/fields-where";
import { ALONG_WITH_WEIGHT } from "@/domain/nutrition/profile-values";
import type { Listed } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { changedAccount, isInProfile } from "@/domain/staff/client-form";
import { formProfile } from "../core/profile-changes";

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

/** An address belongs to one account only, which may have been somebody else's for years. */
export const sameAddress = {
  same: (stored: Account, sent: Account): boolean => asTyped(stored) === asTyped(sent),
  needsProof: true,
};

/** Finds a new account in a long list. Its first page, which stands behind the form, is often all of it. */
export const accountIn = <Row>(source: LongList<Row>) => ({
  ...sameAddress,
  list: () => ({
    ...wholeList(source),
    shown: {
      queryKey: [...source.queryKey, FIRST_PAGE],
      isWhole: (page: Listed<Row>) => (page.total ?? 0) <= asArray(page).length,
    },
  }),
});

const isEmpty = (fields: object): boolean => Object.keys(fields).length === 0;

/** Brings a new client up to what was typed last. They can get another coach, but not none. */
export async function changeNewClient(id: string, changes: object): Promise<void> {
  // They were found by their address.
  const account = changedAccount(fieldsWhere(changes, (field) => field !== "email"));
  if (!isEmpty(account)) await clients.update(id, account);

  const change = fieldsWhere(changes, isInProfile);
  if (isEmpty(change)) return;
  const profile = formProfile(
    { change, along: ["weightKg", ...ALONG_WITH_WEIGHT] },
    await nutrition.clientProfile({ clientId: id }),
  );
  await nutrition.upsertClientProfile({ clientId: id, ...profile });
}
