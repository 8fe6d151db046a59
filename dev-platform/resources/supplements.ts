import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { PlanSupplement, Supplement } from "@/domain/nutrition/records";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, queryOf, type Request, refuse, signedIn, wrapped } from "../app";
import { peopleOf } from "../people";
import { searched } from "../search";
import { count, type FieldsOf, localizedText, macros, text } from "../shapes";
import type { Store } from "../store";

export type LibrarySupplement = Supplement & { id: string; createdById?: string | null };
export type StoredPlanSupplement = PlanSupplement & {
  id: string;
  clientId: string;
  /** The person who has added it to the plan: the coach or the client. */
  coachId?: string;
  supplementId: string;
};

export const supplementsOf = (store: Store) => store.table<LibrarySupplement>("supplements");
export const planSupplementsOf = (store: Store) => store.table<StoredPlanSupplement>("planSupplements");

const line = z.string().nullable().optional();

/** A supplement of a plan or a template. */
export const plannedSchema = z.object({
  supplementId: text,
  dosage: line,
  timing: line,
  notes: line,
} satisfies FieldsOf<PlanSupplement, "supplement">);
const entrySchema = plannedSchema.extend({ clientId: text.optional() });

const supplementSchema = z.object({
  ...macros,
  name: localizedText,
  brand: line,
  category: line,
  description: localizedText.nullable().optional(),
  dosage: line,
  timing: line,
  form: line,
  status: z.enum(["approved", "pending", "rejected"]).optional(),
} satisfies FieldsOf<Supplement, "type" | "imageUrl">);

/** Creates or replaces an entry: a client has only one for each supplement. */
export function planSupplement(
  store: Store,
  clientId: string,
  by: string,
  planned: z.output<typeof plannedSchema>,
): StoredPlanSupplement {
  const entries = planSupplementsOf(store);
  const known = entries.find(
    (entry) => entry.clientId === clientId && entry.supplementId === planned.supplementId,
  );
  const { id, coachId } = known ?? { id: randomUUID(), coachId: by };
  return entries.put({ ...planned, id, clientId, coachId });
}

export function registerSupplements({ api, store }: Platform): void {
  const supplements = supplementsOf(store);
  const entries = planSupplementsOf(store);
  const people = peopleOf(store);
  const { readingOf, subjectOf } = createAccess({ store });

  /** Coaches of one company share what they make. */
  const isColleague = (me: string, other: string): boolean => {
    const companyId = people.get(me)?.companyId;
    return me === other || (Boolean(companyId) && people.get(other)?.companyId === companyId);
  };

  const isSuperadmin = (id: string) => people.get(id)?.role === "superadmin";

  api.get("/supplements", (c) => {
    const me = signedIn(c);
    const schema = z.object({
      scope: z.enum(["catalog", "team", "mine"]).default("catalog"),
      search: z.string().optional(),
      take: count.optional(),
      skip: count.optional(),
    });
    const { scope, search, take = 100, skip = 0 } = queryOf(c, schema);
    const isInScope = {
      // Superadmins also see what coaches have made.
      catalog: (maker: string | null) => !maker || isSuperadmin(me),
      mine: (maker: string | null) => maker === me,
      team: (maker: string | null) => maker !== null && isColleague(me, maker),
    }[scope];
    // In the catalogue only superadmins see what is pending or rejected.
    const isOffered = ({ status }: LibrarySupplement) =>
      scope !== "catalog" || isSuperadmin(me) || (status ?? "approved") === "approved";
    const inScope = supplements.filter((one) => isInScope(one.createdById ?? null) && isOffered(one));
    const list = searched(inScope, search);
    return c.json(wrapped({ supplements: list.slice(skip, skip + take), total: list.length }));
  });

  const own = (c: Request): LibrarySupplement => {
    const supplement = found(supplements.get(c.req.param("id") ?? ""), "Supplement");
    const me = signedIn(c);
    return supplement.createdById === me || isSuperadmin(me)
      ? supplement
      : refuse(403, "Somebody else has made this supplement", "FORBIDDEN");
  };

  api.post("/supplements", async (c) => {
    const me = signedIn(c);
    const body = await bodyOf(c, supplementSchema);
    const origin = isSuperadmin(me) ? {} : { type: "coach", createdById: me };
    const made = supplements.put({ ...body, ...origin, id: randomUUID() });
    return c.json(wrapped(made), 201);
  });

  api.put("/supplements/:id", async (c) => {
    const supplement = own(c);
    const decides = isSuperadmin(signedIn(c));
    const { status, ...body } = await bodyOf(c, supplementSchema.partial());
    const isRejected = supplement.status === "rejected";
    const changed = { ...supplement, ...body, ...(status && (decides || !isRejected) && { status }) };
    return c.json(wrapped(supplements.put(changed)));
  });

  api.delete("/supplements/:id", (c) => {
    const { id } = own(c);
    supplements.remove(id);
    return c.json(wrapped({ id }));
  });

  api.get("/plan-supplements", (c) => {
    const [seen, clientId] = readingOf(c, queryOf(c, z.object({ clientId: text.optional() })).clientId);
    const own = planSupplementsOf(seen).filter((entry) => entry.clientId === clientId);
    return c.json(
      wrapped(
        own.map((entry) => ({
          ...entry,
          supplement: supplements.getWithDeleted(entry.supplementId) ?? null,
        })),
      ),
    );
  });

  api.post("/plan-supplements", async (c) => {
    const { clientId: named, ...body } = await bodyOf(c, entrySchema);
    const clientId = subjectOf(c, named);
    const supplement = found(supplements.getWithDeleted(body.supplementId), "Supplement");
    const entry = planSupplement(store, clientId, signedIn(c), body);
    return c.json(wrapped({ ...entry, supplement }), 201);
  });

  api.delete("/plan-supplements", async (c) => {
    const { clientId: named, supplementId } = await bodyOf(c, entrySchema);
    const clientId = subjectOf(c, named);
    entries.removeWhere((entry) => entry.clientId === clientId && entry.supplementId === supplementId);
    return c.json(wrapped(null));
  });
}
