import { type Platform, type Request, refuse, signedIn } from "./app";
import { peopleOf } from "./people";

/** Who may see and change whose data. */
export function createAccess({ store }: Pick<Platform, "store">) {
  const people = peopleOf(store);

  const looksAfter = (staffId: string, clientId: string): boolean => {
    const staff = people.get(staffId);
    const client = people.get(clientId);
    if (!staff || !client) return false;
    if (staff.role === "superadmin" || client.coachId === staffId) return true;
    const coach = client.coachId ? people.get(client.coachId) : undefined;
    return staff.isCompanyOwner && coach !== undefined && coach.companyId === staff.companyId;
  };

  return {
    looksAfter,
    /** The person that a request is about: whoever is named in it, or else the caller. */
    subjectOf: (c: Request, named?: string | null): string => {
      const me = signedIn(c);
      if (!named || named === me || looksAfter(me, named)) return named || me;
      return refuse(403, "This person's data are not yours to see", "FORBIDDEN");
    },
  };
}
