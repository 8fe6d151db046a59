import { clients } from "@/data/server/endpoints/clients";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { filterFields } from "@/domain/filter-fields";
import { ALONG_WITH_WEIGHT } from "@/domain/nutrition/profile-values";
import type { Listed } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { changedAccount, isInProfile } from "@/domain/staff/client-form";
import { formProfile } from "@/sync/changes/profile-changes";
import { FIRST_PAGE, type LongList, wholeListQuery } from "./long-list";

interface Account {
  email?: string | null;
}

const asTyped = ({ email }: Account) => (email ?? "").trim().toLowerCase();

/** An address belongs to only one account, but that may be an old one of somebody else. */
export const sameAddress = {
  same: (stored: Account, sent: Account): boolean => asTyped(stored) === asTyped(sent),
  needsProof: true,
};

/**
 * Finds a new account in a long list after a lost response. The first page is cached behind the form, and is often the
 * whole list.
 */
export const accountIn = <Row>(source: LongList<Row>) => ({
  ...sameAddress,
  list: () => ({
    ...wholeListQuery(source),
    shown: {
      queryKey: [...source.queryKey, FIRST_PAGE],
      isWhole: (page: Listed<Row>) => (page.total ?? 0) <= asArray(page).length,
    },
  }),
});

const isEmpty = (fields: object): boolean => Object.keys(fields).length === 0;

/** Updates a new client with the latest input. Their coach can be replaced, but not removed. */
export async function changeNewClient(id: string, changes: object): Promise<void> {
  // The client was found by the address, so that hasn't changed.
  const account = changedAccount(filterFields(changes, (field) => field !== "email"));
  if (!isEmpty(account)) await clients.update(id, account);

  const change = filterFields(changes, isInProfile);
  if (isEmpty(change)) return;
  const profile = formProfile(
    { change, along: ["weightKg", ...ALONG_WITH_WEIGHT] },
    await nutrition.clientProfile({ clientId: id }),
  );
  await nutrition.upsertClientProfile({ clientId: id, ...profile });
}
