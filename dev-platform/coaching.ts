import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { Accounts } from "./accounts";
import { refuse } from "./app";
import { assignmentsOf } from "./assignments";
import { companyIdOf, markAsFormerClient, ownersOf } from "./companies";
import { conversationsOf, isWithCoach, messagesOf, staffOf } from "./messages";
import { notificationsOf, notify } from "./notify";
import { plansOf } from "./nutrition-plans";
import { type Person, peopleOf } from "./people";
import { cancelFutureAppointments } from "./resources/sessions";
import { planSupplementsOf } from "./resources/supplements";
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

/** The default permissions of a newly coached client. */
export const NEWLY_COACHED: z.output<typeof permissionsSchema> = {
  canSwapExercise: false,
  canLogExtraFood: false,
  canUseAiFoodLog: false,
  canEditFoodPlan: false,
  canLogWorkout: true,
};

const notifyOfCoach = (store: Store, clientId: string) =>
  notify(store, clientId, {
    type: "client_coach_changed",
    title: "Your coach",
    body: "Somebody new looks after you from now on.",
  });

/** Notifies a coach of a client that the company's owner has assigned, unless the coach is the owner. */
export function notifyOfClient(store: Store, accounts: Accounts, coachId: string, clientId: string): void {
  if (peopleOf(store).get(coachId)?.isCompanyOwner) return;
  notify(store, coachId, {
    type: "client_coach_changed",
    title: "New client",
    body: `You look after ${accounts.get(clientId)?.name} from now on.`,
    relatedId: clientId,
  });
}

/** Accepts a client's request to a coach. */
export function beginCoaching(store: Store, clientId: string, coachId: string): void {
  const people = peopleOf(store);
  if (people.get(clientId)?.coachId) refuse(409, "Somebody else coaches this client by now");
  people.update(clientId, { coachId, requestedCoachId: null });
  permissionsOf(store).put({ id: clientId, ...NEWLY_COACHED });
  notifyOfCoach(store, clientId);
}

/** Declines a client's request to a coach: the client is notified, and can ask another one. */
export function declineCoaching(store: Store, clientId: string): void {
  peopleOf(store).update(clientId, { requestedCoachId: null });
  notify(store, clientId, {
    type: "client_coach_removed",
    title: "Your request",
    body: "This coach can't take you on. You can ask another one.",
  });
}

/** Declines all pending requests to somebody who no longer coaches. */
export function declineAllRequests(store: Store, coachId: string): void {
  for (const { id } of peopleOf(store).filter(({ requestedCoachId }) => requestedCoachId === coachId))
    declineCoaching(store, id);
}

/** Transfers what a coach has made for a client to another person (`to`), or deletes it if there is none. */
function transferPlans(store: Store, clientId: string, coachId: string, to: string | null): void {
  const meals = plansOf(store);
  const supplements = planSupplementsOf(store);
  const routines = routinesOf(store);
  const programs = programsOf(store);
  for (const plan of meals.filter((one) => one.clientId === clientId && one.coachId === coachId)) {
    if (to) meals.update(plan.id, { coachId: to, createdById: to });
    else meals.remove(plan.id);
  }
  for (const { id } of supplements.filter((one) => one.clientId === clientId && one.coachId === coachId)) {
    if (to) supplements.update(id, { coachId: to });
    else supplements.remove(id);
  }
  for (const { id, programId } of routines.filter(
    (one) => one.assignedToId === clientId && one.createdById === coachId,
  )) {
    if (to) {
      routines.update(id, { createdById: to });
      if (programId) programs.update(programId, { createdById: to });
    } else {
      routines.remove(id);
      if (programId) programs.remove(programId);
    }
  }
}

/** Cancels coming appointments and closes the coach's chat (not the company's), which the coach can still read. */
function endContact(store: Store, clientId: string, coachId: string): void {
  cancelFutureAppointments(store, clientId, coachId);
  const conversations = conversationsOf(store);
  for (const { id } of conversations.filter(
    (one) => one.clientId === clientId && one.staffId === coachId && one.companyId === null,
  ))
    conversations.update(id, { endedAt: new Date().toISOString() });
}

/** Ends the coaching, not the membership in the company. The coach's plans are deleted, or become the client's. */
export function endCoaching(store: Store, accounts: Accounts, clientId: string, keepsPlans: boolean): void {
  const people = peopleOf(store);
  const client = people.get(clientId);
  const coachId = client?.coachId;
  if (!coachId) return;
  transferPlans(store, clientId, coachId, keepsPlans ? clientId : null);
  const endedCoaching = {
    id: randomUUID(),
    endedAt: new Date().toISOString(),
    coachName: accounts.get(coachId)?.name ?? "",
  };
  const isInCompany = Boolean(people.get(coachId)?.companyId);
  people.update(clientId, {
    coachId: null,
    endedCoaching,
    companyId: companyIdOf(store, client),
    ...(isInCompany && { companyLeftAt: null }),
  });
  endContact(store, clientId, coachId);
}

/** The same, and the client leaves the company too, if there is one. */
export function leaveCompany(store: Store, accounts: Accounts, clientId: string, keepsPlans: boolean): void {
  endCoaching(store, accounts, clientId, keepsPlans);
  const people = peopleOf(store);
  const { companyId, companyLeftAt } = people.get(clientId) ?? {};
  // The client may have left it before, and have had a coach outside it since.
  if (!companyId || companyLeftAt) return;
  // Its owner may have made plans as well.
  for (const { id } of ownersOf(store, companyId))
    transferPlans(store, clientId, id, keepsPlans ? clientId : null);
  markAsFormerClient(store, clientId);
}

/** For a client who becomes staff. The company is cleared, since it isn't the one they will work for. */
export function stopBeingClient(store: Store, accounts: Accounts, id: string): void {
  leaveCompany(store, accounts, id, true);
  peopleOf(store).update(id, { requestedCoachId: null, companyId: null, companyLeftAt: null });
  // Updates their assignments while they still count as a client: `assignmentsOf` syncs only those of clients.
  assignmentsOf(store);
}

/**
 * Moves a coach to another company, or to none. Their clients go along, with what the old company's owner has made for
 * them, and stay former clients of the old company.
 */
export function moveCoach(store: Store, { id, companyId: before }: Person, companyId: string | null): void {
  const people = peopleOf(store);
  if (before === companyId) return;
  for (const client of before ? people.filter(({ coachId }) => coachId === id) : []) {
    for (const owner of ownersOf(store, before)) transferPlans(store, client.id, owner.id, id);
    people.update(client.id, { companyId: before });
    markAsFormerClient(store, client.id);
  }
  people.update(id, { companyId });
}

/**
 * Merges the two chats of a client whose coach also writes for the company: the messages move to the company's chat,
 * and phones switch to it by themselves. With two owners only one writes for the company, and doesn't see there what
 * the other has written as a coach.
 */
export function mergeChats(store: Store, companyId: string | null): void {
  const conversations = conversationsOf(store);
  const messages = messagesOf(store);
  const notices = notificationsOf(store);
  for (const gym of conversations.filter((one) => one.companyId === companyId && isWithCoach(store, one))) {
    const coachId = staffOf(store, gym);
    const own = conversations.find(
      (one) => one.clientId === gym.clientId && one.staffId === coachId && one.companyId === null,
    );
    if (!own) continue;
    for (const message of messages.filter(({ conversationId }) => conversationId === own.id))
      messages.update(message.id, { conversationId: gym.id });
    for (const notice of notices.filter(({ relatedId }) => relatedId === own.id))
      notices.update(notice.id, { relatedId: gym.id });
    conversations.remove(own.id);
  }
}

/**
 * For somebody who no longer owns their company. Their chats with clients whom they coach stay theirs, and the company
 * begins new ones. What they have made for other clients goes to the client's coach, else to the next owner, else to
 * the client.
 */
export function endOwnership(store: Store, { id, isCompanyOwner, companyId }: Person): void {
  if (!isCompanyOwner || !companyId) return;
  const people = peopleOf(store);
  const conversations = conversationsOf(store);
  for (const one of conversations.filter((chat) => chat.companyId === companyId))
    if (people.get(one.clientId)?.coachId === id)
      conversations.update(one.id, { staffId: id, companyId: null });
  const next = ownersOf(store, companyId).find((owner) => owner.id !== id);
  for (const client of people.filter(({ role }) => role === "client")) {
    transferPlans(store, client.id, id, client.coachId ?? next?.id ?? client.id);
  }
}

/**
 * Assigns a coach to a client. The new coach takes over the previous one's plans and settings; the previous one can
 * still read their chat.
 */
export function assignCoach(store: Store, accounts: Accounts, clientId: string, coachId: string): void {
  const people = peopleOf(store);
  const before = people.get(clientId)?.coachId;
  if (before === coachId) return;
  const assignments = assignmentsOf(store);
  const ended = assignments.find((one) => one.clientId === clientId && one.coachId === before);
  if (before) {
    transferPlans(store, clientId, before, coachId);
    endContact(store, clientId, before);
  }
  people.update(clientId, { coachId, requestedCoachId: null });
  if (ended) {
    assignments.update(ended.id, { status: "inactive" });
    assignments.put({ ...ended, id: `assignment-${coachId}-${clientId}`, coachId });
  }
  notifyOfCoach(store, clientId);
  notifyOfClient(store, accounts, coachId, clientId);
}
