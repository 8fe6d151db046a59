import { z } from "zod";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, queryOf, type Request, refuse, wrapped } from "../app";
import { assignmentsOf, clientRow } from "../assignments";
import { assignCoach, leaveCompany } from "../coaching";
import { clientsOf, companyIdOf, membershipIn, offerConsentsOf, ownCompany, wantsOffers } from "../companies";
import { notify } from "../notify";
import { type Person, peopleOf } from "../people";
import { count, listOf, text } from "../shapes";

const plansSchema = z.object({ plans: z.enum(["keep", "remove"]) });
const audienceSchema = z.object({ clientId: text.optional() });
const noticeSchema = z.object({ title: text, body: text });
const offerSchema = z.strictObject({
  title: text.max(80),
  body: text.max(500),
  clientIds: listOf(text).optional(),
});

const COOLDOWN_DAYS = 7;
const DAY_MS = 86_400_000;

/** The clients of a company, as its owner sees them, and those who have left. */
export function registerCompanyClients({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);
  const consents = offerConsentsOf(store);
  const { readingOf } = createAccess({ store });

  const present = (c: Request): Person => {
    const { id: companyId } = ownCompany(store, c);
    const client = people.get(c.req.param("id") ?? "");
    return found(client && membershipIn(store, companyId, client) === "present" ? client : null, "Client");
  };

  const row = (c: Request, { id, coachId, companyLeftAt }: Person) => {
    const coaching = assignmentsOf(store).find((one) => one.clientId === id && one.coachId === coachId);
    const [seen] = readingOf(c, id);
    const coach = coachId ? people.get(coachId) : undefined;
    const { name } = accounts.get(coachId ?? "") ?? {};
    return {
      ...clientRow(seen, accounts, id, coaching),
      companyLeftAt,
      clientAssignments: coach ? [{ coachId, coach: { id: coachId, name, companyId: coach.companyId } }] : [],
    };
  };

  api.get("/companies/:id/clients", (c) => {
    const { id } = ownCompany(store, c);
    if (id !== c.req.param("id")) refuse(403, "This company isn't yours", "FORBIDDEN");
    const { limit } = queryOf(c, z.object({ limit: count.default(50) }));
    const clients = clientsOf(store, id);
    return c.json({
      ...wrapped(clients.slice(0, limit).map((client) => row(c, client))),
      total: clients.length,
    });
  });

  api.post("/coach/clients/:id/reassign", async (c) => {
    const { id, coachId: before } = present(c);
    const { coachId } = await bodyOf(c, z.object({ coachId: text }));
    if (people.get(coachId)?.companyId !== ownCompany(store, c).id)
      refuse(403, "This coach isn't yours", "FORBIDDEN");
    // The coaching may have ended since the owner opened the page.
    if (!before)
      refuse(409, "The coaching of this client has ended. Save again to begin a new one.", "NO_COACH");
    assignCoach(store, accounts, id, coachId);
    return c.json(wrapped({ id, coachId }));
  });

  api.post("/company/clients/:id/remove", async (c) => {
    const { id } = present(c);
    const { plans } = await bodyOf(c, plansSchema);
    leaveCompany(store, accounts, id, plans === "keep");
    return c.json(wrapped({ id }));
  });

  api.post("/company/clients/:id/notify", async (c) => {
    const { id } = present(c);
    const note = await bodyOf(c, noticeSchema);
    notify(store, id, { ...note, type: "company_membership", relatedId: ownCompany(store, c).id });
    return c.json(wrapped({ id }));
  });

  /** Former clients: all, those who agreed to offers, and those who may get one now. */
  const audienceOf = (companyId: string, clientIds?: readonly string[]) => {
    const former = clientsOf(store, companyId).filter(
      (client) =>
        membershipIn(store, companyId, client) === "former" && (!clientIds || clientIds.includes(client.id)),
    );
    // With a coach of another company, a client sees only the switch for that one's offers.
    const agreed = former.filter(
      (client) => companyIdOf(store, client) === companyId && wantsOffers(store, client.id, companyId),
    );
    const since = new Date(Date.now() - COOLDOWN_DAYS * DAY_MS).toISOString();
    const reachable = agreed.filter(({ id }) => (consents.get(id)?.offeredAt ?? "") < since);
    return { former, agreed, reachable };
  };

  api.get("/company/offers", (c) => {
    const { clientId } = queryOf(c, audienceSchema);
    const { former, agreed, reachable } = audienceOf(
      ownCompany(store, c).id,
      clientId ? [clientId] : undefined,
    );
    return c.json(
      wrapped({
        reachableCount: reachable.length,
        formerCount: former.length,
        withoutConsentCount: former.length - agreed.length,
        recentlyOfferedCount: agreed.length - reachable.length,
        cooldownDays: COOLDOWN_DAYS,
      }),
    );
  });

  api.post("/company/offers", async (c) => {
    const { id: companyId } = ownCompany(store, c);
    const { clientIds, ...offer } = await bodyOf(c, offerSchema);
    const { reachable } = audienceOf(companyId, clientIds);
    if (reachable.length === 0) refuse(409, "Nobody can get an offer now", "NOBODY_REACHABLE");
    for (const { id } of reachable) {
      notify(store, id, { ...offer, type: "company_offer", relatedId: companyId });
      consents.update(id, { offeredAt: new Date().toISOString() });
    }
    return c.json(wrapped({ sent: reachable.length }), 201);
  });
}
