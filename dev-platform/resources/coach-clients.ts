import { randomUUID } from "node:crypto";
import { z } from "zod";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, queryOf, type Request, refuse, signedIn, wrapped } from "../app";
import { type Assignment, assignmentsOf, clientRow } from "../assignments";
import {
  ALL_ALLOWED,
  beginCoaching,
  declineCoaching,
  endCoaching,
  permissionsOf,
  permissionsSchema,
} from "../coaching";
import { notify } from "../notify";
import { peopleOf } from "../people";
import type { Store } from "../store";

const statusSchema = z.object({ status: z.enum(["active", "paused", "inactive", "pending"]) });
const intervalSchema = z.object({ followUpIntervalDays: z.number().int().positive().nullable() });
const plansSchema = z.object({ plans: z.enum(["keep", "remove"]).default("keep") });

const DAY_MS = 86_400_000;

/** A coach's present and former clients. */
export function registerCoachClients({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);
  const { readingOf, subjectOf, looksAfter } = createAccess({ store });

  api.get("/coach/clients-overview", (c) => {
    const me = signedIn(c);
    const rows = assignmentsOf(store).filter(({ coachId }) => coachId === me);
    return c.json(wrapped(rows.map((row) => clientRow(store, accounts, row.clientId, row))));
  });

  /** The caller's coaching relationship with a client, or the present one of a client the caller looks after. */
  const coachingOf = (c: Request, matches: (one: Assignment) => boolean): Assignment => {
    const me = signedIn(c);
    const isMine = (one: Assignment) =>
      one.coachId === me ||
      (looksAfter(me, one.clientId) && people.get(one.clientId)?.coachId === one.coachId);
    return found(
      assignmentsOf(store).find((one) => matches(one) && isMine(one)),
      "Client",
    );
  };

  const end = ({ clientId, status }: Assignment, keepsPlans: boolean) => {
    if (status === "pending") declineCoaching(store, clientId);
    else endCoaching(store, accounts, clientId, keepsPlans);
  };

  api.put("/coach/clients/:id/assignment", async (c) => {
    const coaching = coachingOf(c, ({ clientId }) => clientId === c.req.param("id"));
    const { status } = await bodyOf(c, statusSchema);
    const { id, clientId, coachId, status: before } = coaching;
    if (status !== before) {
      if (before === "inactive") refuse(409, "Whoever has left can only come back by asking again");
      if (status === "inactive") end(coaching, true);
      else if (status === "pending") people.update(clientId, { coachId: null, requestedCoachId: coachId });
      else if (before === "pending") beginCoaching(store, clientId, coachId);
      const settled = assignmentsOf(store);
      if (status === "active" || status === "paused") settled.update(id, { status });
    }
    return c.json(wrapped({ id, status }));
  });

  // Here `:id` is an assignment; in the other routes it is a client.
  api.put("/coach/clients/:id/follow-up", async (c) => {
    const { id } = coachingOf(c, (one) => one.id === c.req.param("id"));
    const interval = await bodyOf(c, intervalSchema);
    assignmentsOf(store).update(id, interval);
    return c.json(wrapped({ id, ...interval }));
  });

  api.delete("/coach/:coachId/clients/:id", (c) => {
    const { plans } = queryOf(c, plansSchema);
    const coaching = coachingOf(
      c,
      ({ clientId, coachId, status }) =>
        clientId === c.req.param("id") && coachId === c.req.param("coachId") && status !== "inactive",
    );
    end(coaching, plans === "keep");
    return c.json(wrapped({ id: coaching.clientId }));
  });

  const permissionsFor = (seen: Store, clientId: string) => {
    const { id: _id, ...permissions } = permissionsOf(seen).get(clientId) ?? { id: "", ...ALL_ALLOWED };
    return permissions;
  };

  api.get("/coach/clients/:id/permissions", (c) =>
    c.json(wrapped(permissionsFor(...readingOf(c, c.req.param("id"))))),
  );

  api.put("/coach/clients/:id/permissions", async (c) => {
    const id = subjectOf(c, c.req.param("id"));
    permissionsOf(store).put({ id, ...(await bodyOf(c, permissionsSchema)) });
    notify(store, id, {
      type: "permissions_updated",
      title: "Permissions",
      body: "Your coach has changed what you can do yourself.",
    });
    return c.json(wrapped(permissionsFor(store, id)));
  });

  for (const path of ["/coach/company/invite/:id", "/coach/company/invite/:id/resend"])
    api.post(path, (c) => {
      const clientId = subjectOf(c, c.req.param("id"));
      if (!people.get(signedIn(c))?.companyId) refuse(403, "You belong to no company", "NO_COMPANY");
      const inviteUrl = `${new URL(c.req.url).origin}/join/company/${randomUUID()}`;
      const expiresAt = new Date(Date.now() + 7 * DAY_MS).toISOString();
      return c.json(wrapped({ clientId, inviteUrl, expiresAt }));
    });
}
