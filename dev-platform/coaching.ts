import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { Accounts } from "./accounts";
import { refuse } from "./app";
import { conversationsOf } from "./messages";
import { plansOf } from "./nutrition-plans";
import { peopleOf } from "./people";
import type { Row, Store } from "./store";
import { programsOf, routinesOf } from "./training";

export const permissionsSchema = z.object({
  canSwapExercise: z.boolean(),
  canLogExtraFood: z.boolean(),
  canUseAiFoodLog: z.boolean(),
  canEditFoodPlan: z.boolean(),
  canLogWorkout: z.boolean(),
});

/** What a coach lets a client do; by the client's id. */
export const permissionsOf = (store: Store) =>
  store.table<Row & z.output<typeof permissionsSchema>>("permissions");

export const ALL_ALLOWED: z.output<typeof permissionsSchema> = {
  canSwapExercise: true,
  canLogExtraFood: true,
  canUseAiFoodLog: true,
  canEditFoodPlan: true,
  canLogWorkout: true,
};

/** What somebody may do whom a coach has just taken on. */
export const NEWLY_COACHED: z.output<typeof permissionsSchema> = {
  canSwapExercise: false,
  canLogExtraFood: false,
  canUseAiFoodLog: false,
  canEditFoodPlan: false,
  canLogWorkout: true,
};

/** A coach takes on a client who has asked. */
export function beginCoaching(store: Store, clientId: string, coachId: string): void {
  const people = peopleOf(store);
  if (people.get(clientId)?.coachId) refuse(409, "Somebody else coaches this client by now");
  people.update(clientId, { coachId, requestedCoachId: null });
  permissionsOf(store).put({ id: clientId, ...NEWLY_COACHED });
}

/** Parts a client from the coach; what the coach made becomes the client's own, or goes. */
export function endCoaching(store: Store, accounts: Accounts, clientId: string, keepsPlans: boolean): void {
  const people = peopleOf(store);
  const coachId = people.get(clientId)?.coachId;
  if (!coachId) return;
  const meals = plansOf(store);
  const routines = routinesOf(store);
  const programs = programsOf(store);
  for (const plan of meals.filter((one) => one.clientId === clientId && one.coachId === coachId)) {
    if (keepsPlans) meals.update(plan.id, { coachId: clientId });
    else meals.remove(plan.id);
  }
  for (const { id, programId } of routines.filter(
    (one) => one.assignedToId === clientId && one.createdById === coachId,
  )) {
    if (keepsPlans) {
      routines.update(id, { createdById: clientId });
      if (programId) programs.update(programId, { createdById: clientId });
    } else {
      routines.remove(id);
      if (programId) programs.remove(programId);
    }
  }
  const endedCoaching = {
    id: randomUUID(),
    endedAt: new Date().toISOString(),
    coachName: accounts.get(coachId)?.name ?? "",
  };
  people.update(clientId, { coachId: null, endedCoaching });
  // The coach can still read their thread; the company's goes on.
  const conversations = conversationsOf(store);
  for (const { id } of conversations.filter(
    (one) => one.clientId === clientId && one.staffId === coachId && one.companyId === null,
  ))
    conversations.update(id, { endedAt: endedCoaching.endedAt });
}
