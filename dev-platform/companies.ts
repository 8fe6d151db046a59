import { type Request, refuse, signedIn } from "./app";
import { storeLeavingSnapshot } from "./leaving-snapshots";
import { type Person, peopleOf } from "./people";
import type { Row, Store } from "./store";

export type Company = Row & {
  name: string;
  logoUrl: string | null;
  /** "#" and six digits. */
  accentColor: string | null;
  accent2Color?: string | null;
  email?: string | null;
  phone?: string | null;
  address?: string | null;
  createdAt?: string;
  updatedAt?: string;
};
export const companiesOf = (store: Store) => store.table<Company>("companies");

/** The company that the caller owns; refuses everyone else. */
export function ownCompany(store: Store, c: Request): Company {
  const { isCompanyOwner, companyId } = peopleOf(store).get(signedIn(c)) ?? {};
  const company = isCompanyOwner ? companiesOf(store).get(companyId ?? "") : undefined;
  return company ?? refuse(403, "Only owners of a company see this", "FORBIDDEN");
}

/** One, except while the company changes hands. */
export const ownersOf = (store: Store, companyId: string | null): Person[] =>
  companyId ? peopleOf(store).filter((one) => one.isCompanyOwner && one.companyId === companyId) : [];

const coachOf = (store: Store, { coachId }: Person) => (coachId ? peopleOf(store).get(coachId) : undefined);

/** The company that a client is or was with: that of their coach, else the one of their own. */
export const companyIdOf = (store: Store, client: Person): string | null =>
  coachOf(store, client)?.companyId ?? client.companyId;

/** Whether the person is a present or former client of the company; null if neither. */
export function membershipIn(store: Store, companyId: string, client: Person): "present" | "former" | null {
  const coach = coachOf(store, client);
  if (client.role !== "client") return null;
  if (coach?.companyId === companyId) return "present";
  if (client.companyId !== companyId) return null;
  if (client.companyLeftAt) return "former";
  return coach ? null : "present";
}

/** Marks the client as a former client of their company. */
export function markAsFormerClient(store: Store, clientId: string): void {
  peopleOf(store).update(clientId, { companyLeftAt: new Date().toISOString() });
  storeLeavingSnapshot(store, clientId);
}

/** The clients of a company, also those who have left it. */
export const clientsOf = (store: Store, companyId: string): Person[] =>
  peopleOf(store).filter((person) => membershipIn(store, companyId, person) !== null);

/** The company with the number of its coaches and present clients. */
export const withCounts = (store: Store, company: Company) => ({
  ...company,
  coachCount: peopleOf(store).filter(({ role, companyId }) => role === "coach" && companyId === company.id)
    .length,
  clientCount: clientsOf(store, company.id).filter(
    (client) => membershipIn(store, company.id, client) === "present",
  ).length,
});

type OfferConsent = Row & { companyId: string; accepted: boolean; offeredAt?: string };
/** Whether a client wants offers from their company, and when the last one went out; by the client's id. */
export const offerConsentsOf = (store: Store) => store.table<OfferConsent>("companyOffers");

/** Consent counts for one company: the next one has to ask anew. */
export function wantsOffers(store: Store, clientId: string, companyId?: string): boolean {
  const consent = offerConsentsOf(store).get(clientId);
  return consent?.accepted === true && consent.companyId === companyId;
}
