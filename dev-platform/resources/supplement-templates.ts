import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { SupplementTemplate } from "@/domain/nutrition/records";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, type Request, refuse, signedIn, wrapped } from "../app";
import { text } from "../shapes";
import type { Store } from "../store";
import { plannedSchema, planSupplement, supplementsOf } from "./supplements";

const templateSchema = z.object({
  name: text,
  description: z.string().nullable().optional(),
  supplements: z.array(plannedSchema).default([]),
});

export type StoredSupplementTemplate = z.output<typeof templateSchema> & {
  id: string;
  createdById: string;
  /** The clients it was given to. */
  givenTo: string[];
};

export const supplementTemplatesOf = (store: Store) =>
  store.table<StoredSupplementTemplate>("supplementTemplates");

export function registerSupplementTemplates({ api, store }: Platform): void {
  const templates = supplementTemplatesOf(store);
  const library = supplementsOf(store);
  const { subjectOf } = createAccess({ store });

  const shown = ({ givenTo, supplements, ...template }: StoredSupplementTemplate): SupplementTemplate => ({
    ...template,
    supplements: supplements.map((row) => ({
      ...row,
      supplement: library.getWithDeleted(row.supplementId) ?? null,
    })),
    usageCount: givenTo.length,
  });
  const own = (c: Request): StoredSupplementTemplate => {
    const template = found(templates.get(c.req.param("id") ?? ""), "Template");
    return template.createdById === signedIn(c)
      ? template
      : refuse(403, "This template is someone else's", "FORBIDDEN");
  };

  api.get("/supplement-templates", (c) => {
    const me = signedIn(c);
    return c.json(wrapped(templates.filter(({ createdById }) => createdById === me).map(shown)));
  });

  api.post("/supplement-templates", async (c) => {
    const createdById = signedIn(c);
    const body = await bodyOf(c, templateSchema);
    return c.json(
      wrapped(shown(templates.put({ ...body, id: randomUUID(), createdById, givenTo: [] }))),
      201,
    );
  });

  api.put("/supplement-templates/:id", async (c) => {
    const template = own(c);
    return c.json(wrapped(shown(templates.put({ ...template, ...(await bodyOf(c, templateSchema)) }))));
  });

  api.delete("/supplement-templates/:id", (c) => {
    const { id } = own(c);
    templates.remove(id);
    return c.json(wrapped({ id }));
  });

  api.post("/supplement-templates/:id/assign", async (c) => {
    const template = own(c);
    const clientId = subjectOf(c, (await bodyOf(c, z.object({ clientId: text }))).clientId);
    for (const row of template.supplements) planSupplement(store, clientId, template.createdById, row);
    const givenTo = [...new Set([...template.givenTo, clientId])];
    return c.json(wrapped(shown(templates.put({ ...template, givenTo }))));
  });
}
