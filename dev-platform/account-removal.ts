import type { Platform } from "./app";
import { declineAll, endCoaching, giveUpCompany, joinChats } from "./coaching";
import { bondWith, companiesOf } from "./companies";
import { createMedia } from "./media";
import { peopleOf } from "./people";
import { billsOf } from "./resources/bills";
import { payoutAccountsOf } from "./resources/company-payouts";
import { reportsOf } from "./resources/feedback";
import { measurementsOf } from "./resources/measurements";
import type { Store } from "./store";

type Parts = Pick<Platform, "store" | "accounts">;

/** Nobody is left to take the money. What was paid stays with whoever has paid it. */
function voidBills(store: Store, issuerId: string): void {
  const bills = billsOf(store);
  for (const { id, issuerId: issuer, status } of bills.all())
    if (issuer === issuerId && (status === "open" || status === "overdue"))
      bills.update(id, { status: "void" });
}

/** An account goes with all that is its owner's own. A coach's clients stay, without what the coach made for them. */
export function removeAccount({ store, accounts }: Parts, id: string): void {
  const media = createMedia(store);
  const person = peopleOf(store).get(id);
  if (person) giveUpCompany(store, person);
  for (const client of peopleOf(store).filter(({ coachId }) => coachId === id))
    endCoaching(store, accounts, client.id, false);
  declineAll(store, id);
  // Everything of a person carries their id, whichever table it is in; only photos belong to a measurement, and
  // pictures to what shows them.
  for (const photo of measurementsOf(store, id).flatMap(({ photos }) => photos ?? [])) {
    media.forget(photo.url);
    store.table("photos").remove(photo.id ?? "");
  }
  media.forget(accounts.get(id)?.image);
  for (const { screenshotUrl } of reportsOf(store).filter(({ userId }) => userId === id))
    media.forget(screenshotUrl);
  voidBills(store, id);
  store.forgetPerson(id, person?.role === "coach");
  accounts.remove(id);
  if (person) joinChats(store, person.companyId);
}

/** A company goes with its coaches, the owner too, and its present clients. Whoever had left it stays. */
export function removeCompany(parts: Parts, companyId: string): void {
  const people = peopleOf(parts.store);
  const isIn = people.filter((person) =>
    person.role === "client"
      ? bondWith(parts.store, companyId, person) === "present"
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
