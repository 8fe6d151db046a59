import { z } from "zod";
import { bodyOf, type Platform, queryOf, refuse, signedIn, wrapped } from "../app";
import { ALL_ALLOWED, leaveCompany, permissionsOf } from "../coaching";
import { companiesOf, companyIdOf, offerConsentsOf, wantsOffers } from "../companies";
import { peopleOf } from "../people";

const consentSchema = z.object({ accepted: z.boolean(), source: z.enum(["settings", "leave", "offer"]) });
const swapSchema = z.object({ oldExerciseName: z.string().min(1), newExerciseName: z.string().min(1) });

/** A client's side of being coached. */
export function registerCoaching({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);
  const consents = offerConsentsOf(store);

  api.get("/players/me/permissions", (c) => {
    const me = signedIn(c);
    const hasCoach = Boolean(people.get(me)?.coachId);
    const { id: _id, ...permissions } = (hasCoach && permissionsOf(store).get(me)) || {
      id: me,
      ...ALL_ALLOWED,
    };
    return c.json(wrapped({ hasCoach, permissions }));
  });

  api.post("/coach/exercise-swap-log", async (c) => {
    signedIn(c);
    await bodyOf(c, swapSchema);
    return c.json(wrapped({ accepted: true }));
  });

  api.delete("/users/me/coach", (c) => {
    const me = signedIn(c);
    const { plans } = queryOf(c, z.object({ plans: z.enum(["keep", "remove"]).default("keep") }));
    if (!people.get(me)?.coachId) refuse(409, "You have no coach", "NO_COACH");
    leaveCompany(store, accounts, me, plans === "keep");
    return c.json(wrapped({ hasCoach: false }));
  });

  /** The company that the client is or was with. */
  const offersOf = (userId: string) => {
    const person = people.get(userId);
    const company = companiesOf(store).get((person && companyIdOf(store, person)) ?? "");
    return {
      company: company ? { id: company.id, name: company.name } : null,
      accepted: wantsOffers(store, userId, company?.id),
    };
  };

  api.get("/users/me/company-offers", (c) => c.json(wrapped(offersOf(signedIn(c)))));

  api.put("/users/me/company-offers", async (c) => {
    const id = signedIn(c);
    const { accepted } = await bodyOf(c, consentSchema);
    const companyId = offersOf(id).company?.id;
    if (companyId) consents.put({ ...consents.get(id), id, companyId, accepted });
    return c.json(wrapped(offersOf(id)));
  });
}
