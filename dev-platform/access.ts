import { type Platform, type Request, refuse, signedIn } from "./app";
import { bondWith } from "./companies";
import { untilLeaving } from "./former";
import { peopleOf } from "./people";
import type { Store } from "./store";

/** The signed-in superadmin; nobody else gets past this. */
export function superadminOf(store: Store, c: Request): string {
  const me = signedIn(c);
  return peopleOf(store).get(me)?.role === "superadmin"
    ? me
    : refuse(403, "Only superadmins see this", "FORBIDDEN");
}

/** Stands before the routes of the superadmin's console. */
export const guardConsole = ({ api, store }: Platform): void =>
  void api.use("/superadmin/*", async (c, next) => {
    superadminOf(store, c);
    await next();
  });

/** Who may see and change whose data. */
export function createAccess({ store }: Pick<Platform, "store">) {
  const people = peopleOf(store);

  /** How the client stands to the company that somebody owns. */
  const bondAsOwner = (staffId: string, clientId: string) => {
    const { isCompanyOwner, companyId } = people.get(staffId) ?? {};
    const client = people.get(clientId);
    return isCompanyOwner && companyId && client ? bondWith(store, companyId, client) : null;
  };

  const looksAfter = (staffId: string, clientId: string): boolean => {
    const client = people.get(clientId);
    if (!client) return false;
    if (people.get(staffId)?.role === "superadmin" || client.coachId === staffId) return true;
    return bondAsOwner(staffId, clientId) === "present";
  };

  /** The person that a request is about: whoever is named in it, or else the caller. */
  const subjectOf = (c: Request, named?: string | null): string => {
    const me = signedIn(c);
    if (!named || named === me || looksAfter(me, named)) return named || me;
    return refuse(403, "This person's data are not yours to see", "FORBIDDEN");
  };

  return {
    looksAfter,
    subjectOf,
    /** The same for what is only read, with the store in which it is. Of who has left a company its owner reads what was. */
    readingOf: (c: Request, named?: string | null): [seen: Store, subject: string] => {
      const leftAt = named && people.get(named)?.companyLeftAt;
      return leftAt && bondAsOwner(signedIn(c), named) === "former"
        ? [untilLeaving(store, named, leftAt), named]
        : [store, subjectOf(c, named)];
    },
  };
}
