import { randomUUID } from "node:crypto";
import { z } from "zod";
import { bodyOf, found, type Platform, queryOf, type Request, refuse, signedIn, wrapped } from "../app";
import { newMeal, planSchema, type StoredPlan, shownPlan, templatesOf } from "../nutrition-plans";
import { count } from "../shapes";

export function registerPlanTemplates({ api, store }: Platform): void {
  const templates = templatesOf(store);

  const templateOf = (c: Request, id: string): StoredPlan => {
    const template = found(templates.get(id), "Template");
    return template.createdById === signedIn(c)
      ? template
      : refuse(403, "This template is someone else's", "FORBIDDEN");
  };

  api.get("/plans/templates", (c) => {
    const me = signedIn(c);
    const { limit = 200 } = queryOf(
      c,
      z.object({ limit: count.optional(), category: z.string().optional() }),
    );
    const own = templates.filter(({ createdById }) => createdById === me);
    return c.json(wrapped(own.slice(0, limit).map((template) => shownPlan(store, template))));
  });

  api.post("/plans/templates", async (c) => {
    const createdById = signedIn(c);
    const { meals, ...body } = await bodyOf(c, planSchema);
    const template = {
      ...body,
      meals: meals.map(newMeal),
      id: randomUUID(),
      createdById,
      createdAt: new Date().toISOString(),
    };
    return c.json(wrapped(shownPlan(store, templates.put(template))), 201);
  });

  api.put("/plans/templates/:id", async (c) => {
    const template = templateOf(c, c.req.param("id"));
    const { meals, ...body } = await bodyOf(c, planSchema.partial());
    const saved = templates.put({ ...template, ...body, meals: meals?.map(newMeal) ?? template.meals });
    return c.json(wrapped(shownPlan(store, saved)));
  });

  api.delete("/plans/templates/:id", (c) => {
    const { id } = templateOf(c, c.req.param("id"));
    templates.remove(id);
    return c.json(wrapped({ id }));
  });
}
