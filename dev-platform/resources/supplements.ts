import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { PlanSupplement, Supplement } from "@/domain/records";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, queryOf, signedIn, wrapped } from "../app";
import { searched } from "../search";
import { count, text } from "../shapes";
import type { Store } from "../store";

export type LibrarySupplement = Supplement & { id: string; createdById?: string | null };
export type StoredPlanSupplement = PlanSupplement & { id: string; clientId: string; supplementId: string };

export const supplementsOf = (store: Store) => store.table<LibrarySupplement>("supplements");
export const planSupplementsOf = (store: Store) => store.table<StoredPlanSupplement>("planSupplements");

const entrySchema = z.object({
  clientId: text.optional(),
  supplementId: text,
  dosage: z.string().nullable().optional(),
  timing: z.string().nullable().optional(),
  notes: z.string().nullable().optional(),
});

export function registerSupplements({ api, store }: Platform): void {
  const supplements = supplementsOf(store);
  const entries = planSupplementsOf(store);
  const { subjectOf } = createAccess({ store });

  api.get("/supplements", (c) => {
    const me = signedIn(c);
    const schema = z.object({
      scope: z.enum(["catalog", "team", "mine"]).default("catalog"),
      search: z.string().optional(),
      take: count.optional(),
      skip: count.optional(),
    });
    const { scope, search, take = 100, skip = 0 } = queryOf(c, schema);
    const inScope = supplements.filter(({ createdById }) =>
      scope === "catalog" ? !createdById : createdById === me,
    );
    const list = searched(inScope, search);
    return c.json(wrapped({ supplements: list.slice(skip, skip + take), total: list.length }));
  });

  api.get("/plan-supplements", (c) => {
    const clientId = subjectOf(c, queryOf(c, z.object({ clientId: text.optional() })).clientId);
    const own = entries.filter((entry) => entry.clientId === clientId);
    return c.json(
      wrapped(own.map((entry) => ({ ...entry, supplement: supplements.get(entry.supplementId) ?? null }))),
    );
  });

  // Client and supplement together are one entry.
  api.post("/plan-supplements", async (c) => {
    const { clientId: named, ...body } = await bodyOf(c, entrySchema);
    const clientId = subjectOf(c, named);
    const supplement = found(supplements.get(body.supplementId), "Supplement");
    const known = entries.find(
      (entry) => entry.clientId === clientId && entry.supplementId === body.supplementId,
    );
    const entry = entries.put({ ...body, id: known?.id ?? randomUUID(), clientId });
    return c.json(wrapped({ ...entry, supplement }), 201);
  });

  api.delete("/plan-supplements", async (c) => {
    const { clientId: named, supplementId } = await bodyOf(c, entrySchema);
    const clientId = subjectOf(c, named);
    entries.removeWhere((entry) => entry.clientId === clientId && entry.supplementId === supplementId);
    return c.json(wrapped(null));
  });
}
