import type { Platform } from "./app";
import { declineAllRequests, endCoaching, endOwnership, mergeChats } from "./coaching";
import { companiesOf, membershipIn } from "./companies";
import { createMedia } from "./media";
import { peopleOf } from "./people";
import { billsOf } from "./resources/bills";
import { payoutAccountsOf } from "./resources/company-payouts";
import { reportsOf } from "./resources/feedback";
import { measurementsOf } from "./resources/measurements";
import type { Store } from "./store";

type Parts = Pick<Platform, "store" | "accounts">;

/** Keeps what a client was billed: the issuer's income doesn't change with a deleted account. */
function keepBills(store: Store, clientId: string): void {
  const bills = billsOf(store);
  for (const { id } of bills.filter((bill) => bill.clientId === clientId))
    bills.update(id, { clientId: null });
}

/** Voids the unpaid bills of a deleted issuer, since nobody can receive the money. Paid ones stay for the client. */
function voidBills(store: Store, issuerId: string): void {
  const bills = billsOf(store);
  for (const { id, issuerId: issuer, status } of bills.all())
    if (issuer === issuerId && (status === "open" || status === "overdue"))
      bills.update(id, { status: "void" });
}

/** Deletes an account and the person's data. A coach's clients stay, but lose what the coach made for them. */
export function removeAccount({ store, accounts }: Parts, id: string): void {
  const media = createMedia(store);
  const person = peopleOf(store).get(id);
  if (person) endOwnership(store, person);
  for (const client of peopleOf(store).filter(({ coachId }) => coachId === id))
    endCoaching(store, accounts, client.id, false);
  declineAllRequests(store, id);
  // `deletePerson` finds records by the person's id. Photos only have the id of their measurement, and pictures none at
  // all, so both are deleted here.
  for (const photo of measurementsOf(store, id).flatMap(({ photos }) => photos ?? [])) {
    media.forget(photo.url);
    store.table("photos").remove(photo.id ?? "");
  }
  media.forget(accounts.get(id)?.image);
  for (const { screenshotUrl } of reportsOf(store).filter(({ userId }) => userId === id))
    media.forget(screenshotUrl);
  voidBills(store, id);
  keepBills(store, id);
  store.deletePerson(id, person?.role === "coach");
  accounts.remove(id);
  if (person) mergeChats(store, person.companyId);
}

/** Deletes a company with the accounts of its coaches, its owner and its present clients. Former clients stay. */
export function removeCompany(parts: Parts, companyId: string): void {
  const people = peopleOf(parts.store);
  const isIn = people.filter((person) =>
    person.role === "client"
      ? membershipIn(parts.store, companyId, person) === "present"
      : person.companyId === companyId,
  );
  for (const { id } of isIn) removeAccount(parts, id);
  for (const { id } of people.filter((one) => one.companyId === companyId))
    people.update(id, { companyId: null, companyLeftAt: null });
  createMedia(parts.store).forget(companiesOf(parts.store).get(companyId)?.logoUrl);
  payoutAccountsOf(parts.store).remove(companyId);
  voidBills(parts.store, companyId);
  companiesOf(parts.store).remove(companyId);
}
