import { type Platform, type Request, refuse, signedIn, wrapped } from "../app";
import { adherenceOf, assignmentsOf } from "../assignments";
import { conversationsOf, isFor, isWithCoach, messagesOf, staffOf } from "../messages";
import { peopleOf } from "../people";
import { workoutTable } from "../workouts";
import { billsOf, currencyOf, issuersFor, sumOf, withCurrentStatus } from "./bills";

const DAY_MS = 86_400_000;

const average = (values: readonly number[]) =>
  values.length > 0 ? Math.round(values.reduce((sum, value) => sum + value, 0) / values.length) : 0;

/** In percent with one decimal; none where there was nothing before. */
const changeFrom = (before: number, after: number) =>
  before > 0 ? Math.round(((after - before) / before) * 1000) / 10 : null;

/** What a coach's home shows. */
export function registerCoachHome({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);
  const bills = billsOf(store);

  const coachOf = (c: Request): string => {
    const id = signedIn(c);
    if (people.get(id)?.role !== "coach") refuse(403, "Only coaches have such a page", "FORBIDDEN");
    return id;
  };

  api.get("/coach/dashboard/stats", (c) => {
    const me = coachOf(c);
    const clients = assignmentsOf(store).filter(
      ({ coachId, status }) => coachId === me && status === "active",
    );
    const sinceLastMonth = new Date(Date.now() - 30 * DAY_MS).toISOString();
    const trainedWithin = (from: number, to: number) =>
      clients.filter(({ clientId }) =>
        workoutTable(store).find(({ clientId: whose, workoutDate, isCompleted }) => {
          const days = (Date.now() - Date.parse(workoutDate)) / DAY_MS;
          return whose === clientId && Boolean(isCompleted) && days >= from && days < to;
        }),
      ).length;
    const ratesBefore = (days: number) =>
      average(clients.flatMap(({ clientId }) => adherenceOf(store, clientId, days).complianceRate ?? []));
    return c.json(
      wrapped({
        totalPlayers: {
          value: clients.length,
          trend: changeFrom(
            clients.filter(({ createdAt }) => createdAt < sinceLastMonth).length,
            clients.length,
          ),
        },
        activeThisWeek: {
          value: trainedWithin(0, 7),
          percentage: changeFrom(trainedWithin(7, 14), trainedWithin(0, 7)),
        },
        complianceRate: { value: ratesBefore(0), trend: changeFrom(ratesBefore(30), ratesBefore(0)) },
      }),
    );
  });

  api.get("/coach/dashboard/messages", (c) => {
    const me = coachOf(c);
    const threads = new Map(
      conversationsOf(store)
        .filter(
          (conversation) =>
            staffOf(store, conversation) === me &&
            (!conversation.companyId || isWithCoach(store, conversation)),
        )
        .map((conversation) => [conversation.id, conversation]),
    );
    const unread = messagesOf(store).filter((message) => {
      const thread = threads.get(message.conversationId);
      return thread !== undefined && isFor(me, thread, message) && !message.readAt;
    });
    return c.json(wrapped({ totalUnread: unread.length, messages: unread.slice(-5) }));
  });

  api.get("/coach/business-summary", (c) => {
    const me = coachOf(c);
    const issuers = issuersFor(store, me);
    const currency = currencyOf(store, issuers[0]);
    const due = bills
      .filter(
        ({ issuerId, status }) => issuers.includes(issuerId) && (status === "open" || status === "overdue"),
      )
      .sort((a, b) => (a.dueDate ?? "9").localeCompare(b.dueDate ?? "9"));
    return c.json(
      wrapped({
        currency,
        outstanding: sumOf(due, currency, "open", "overdue"),
        dueBills: due.map((bill) => ({
          ...withCurrentStatus(c, bill),
          client: { id: bill.clientId, name: accounts.get(bill.clientId ?? "")?.name ?? bill.clientEmail },
          metadata: { clientReportedPaidAt: bill.clientReportedPaidAt },
        })),
      }),
    );
  });

  // The link stays the same for good.
  api.get("/coach/invites", (c) => {
    const me = coachOf(c);
    return c.json(wrapped({ invitePath: `/join/coach/${accounts.get(me)?.username ?? me}` }));
  });
}
