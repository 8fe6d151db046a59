import { type Platform, type Request, refuse, signedIn } from "./app";
import { membershipIn } from "./companies";
import { storeAsOfLeaving } from "./leaving-snapshots";
import { peopleOf } from "./people";
import type { Store } from "./store";

/** The id of the signed-in superadmin; refuses everyone else. */
export function superadminOf(store: Store, c: Request): string {
  const me = signedIn(c);
  return peopleOf(store).get(me)?.role === "superadmin"
    ? me
    : refuse(403, "Only superadmins see this", "FORBIDDEN");
}

/** Middleware: only superadmins reach the routes of their console. */
export const guardConsole = ({ api, store }: Platform): void =>
  void api.use("/superadmin/*", async (c, next) => {
    superadminOf(store, c);
    await next();
  });

/** Authorisation: who may read and change whose data. */
export function createAccess({ store }: Pick<Platform, "store">) {
  const people = peopleOf(store);

  /** Whether the person is a present or former client of the company that `staffId` owns; null if neither. */
  const membershipForOwner = (staffId: string, clientId: string) => {
    const { isCompanyOwner, companyId } = people.get(staffId) ?? {};
    const client = people.get(clientId);
    return isCompanyOwner && companyId && client ? membershipIn(store, companyId, client) : null;
  };

  const looksAfter = (staffId: string, clientId: string): boolean => {
    const client = people.get(clientId);
    if (!client) return false;
    if (people.get(staffId)?.role === "superadmin" || client.coachId === staffId) return true;
    return membershipForOwner(staffId, clientId) === "present";
  };

  /** The person whose data are requested, by default the caller. Refuses if the caller doesn't look after them. */
  const subjectOf = (c: Request, named?: string | null): string => {
    const me = signedIn(c);
    if (!named || named === me || looksAfter(me, named)) return named || me;
    return refuse(403, "This person's data are not yours to see", "FORBIDDEN");
  };

  return {
    looksAfter,
    subjectOf,
    /** For reads, with the store to read from: a company that the client has left gets a snapshot of that time. */
    readingOf: (c: Request, named?: string | null): [seen: Store, subject: string] => {
      const leftAt = named && people.get(named)?.companyLeftAt;
      return leftAt && membershipForOwner(signedIn(c), named) === "former"
        ? [storeAsOfLeaving(store, named, leftAt), named]
        : [store, subjectOf(c, named)];
    },
  };
}
