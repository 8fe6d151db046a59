import { z } from "zod";
import { localizedName } from "@/domain/replies";
import { superadminOf } from "../access";
import { flagFood } from "../ai-context";
import { bodyOf, found, type Platform, wrapped } from "../app";
import { foodsOf } from "../foods";
import { text } from "../shapes";
import { foodSchema } from "./foods";

const changesSchema = foodSchema
  .extend({ sourceType: z.string(), status: z.enum(["pending", "approved", "rejected"]) })
  .partial();

/** What the superadmin does with the foods of the library. */
export function registerSuperadminFoods({ api, store }: Platform): void {
  const foods = foodsOf(store);

  for (const method of ["put", "patch"] as const)
    api[method]("/foods/:id", async (c) => {
      superadminOf(store, c);
      const { id } = found(foods.get(c.req.param("id")), "Food");
      return c.json(wrapped(foods.update(id, await bodyOf(c, changesSchema))));
    });

  api.delete("/foods/:id", (c) => {
    superadminOf(store, c);
    const { id } = found(foods.get(c.req.param("id")), "Food");
    foods.remove(id);
    return c.json(wrapped({ id }));
  });

  api.patch("/foods/:id/review", async (c) => {
    superadminOf(store, c);
    const { id } = found(foods.get(c.req.param("id")), "Food");
    const { flagReason } = await bodyOf(c, z.strictObject({ flagReason: z.string().min(1) }));
    return c.json(wrapped(flagFood(store, id, flagReason)));
  });

  // It translates nothing: the other languages get the English name with their code.
  api.post("/superadmin/foods/enrich", async (c) => {
    const { id } = await bodyOf(c, z.strictObject({ id: text }));
    const food = found(foods.get(id), "Food");
    const en = localizedName(food.name);
    const names = { en, de: localizedName(food.name, "de"), ar: localizedName(food.name, "ar") };
    const filled = Object.entries(names).map(([code, name]) => [
      code,
      code !== "en" && name === en ? `${en} (${code})` : name,
    ]);
    const { fiber = 2, sugar = 1, sodium = 10 } = food;
    return c.json(wrapped({ food: { ...food, fiber, sugar, sodium, name: Object.fromEntries(filled) } }));
  });
}
