import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { Recipe } from "@/domain/nutrition/records";
import { superadminOf } from "../access";
import { bodyOf, found, type Platform, queryOf, type Request, refuse, signedIn, wrapped } from "../app";
import { peopleOf } from "../people";
import { searched } from "../search";
import { count, type FieldsOf, localizedText, macros, numeric, text } from "../shapes";
import type { Store } from "../store";

export type StoredRecipe = Recipe & { id: string; createdById: string | null };
export const recipesOf = (store: Store) => store.table<StoredRecipe>("recipes");

const ingredient = z.union([
  z.string(),
  z.looseObject({
    ...macros,
    foodId: z.string().nullable().optional(),
    name: localizedText.optional(),
    quantity: numeric.optional(),
  }),
]);

const recipeSchema = z.object({
  ...macros,
  title: text,
  description: z.string().nullable().optional(),
  category: z.string().nullable().optional(),
  difficulty: z.string().nullable().optional(),
  cuisine: z.string().nullable().optional(),
  servings: numeric.optional(),
  ingredients: z.array(ingredient).optional(),
  instructions: z
    .array(z.union([z.string(), z.looseObject({ text: z.string().nullable().optional() })]))
    .optional(),
  imageUrl: z.string().nullable().optional(),
  isPrivate: z.boolean().optional(),
  status: z.string().optional(),
} satisfies FieldsOf<Recipe, "totalTime">);

export function registerRecipes({ api, store }: Platform): void {
  const recipes = recipesOf(store);
  const people = peopleOf(store);
  const isSuperadmin = (id: string) => people.get(id)?.role === "superadmin";

  const ownRecipe = (c: Request, id: string): StoredRecipe => {
    const me = signedIn(c);
    const recipe = found(recipes.get(id), "Recipe");
    const mayEdit = recipe.createdById === me || isSuperadmin(me);
    return mayEdit ? recipe : refuse(403, "This recipe is someone else's", "FORBIDDEN");
  };

  api.get("/recipes", (c) => {
    const me = signedIn(c);
    const schema = z.object({
      q: z.string().optional(),
      scope: z.string().optional(),
      pending: z.literal("1").optional(),
      limit: count.optional(),
      offset: count.optional(),
    });
    const { q, scope, pending, limit = 50, offset = 0 } = queryOf(c, schema);
    const ownOnly = scope === "mine" || scope === "coach";
    // What others have shared shows once it has been approved.
    const isOpen = ({ isPrivate, status }: StoredRecipe) =>
      !isPrivate && (status ?? "approved") === "approved";
    const visible = recipes.filter(
      (recipe) =>
        (recipe.createdById === me || (!ownOnly && (isSuperadmin(me) || isOpen(recipe)))) &&
        (!pending || recipe.status === "pending"),
    );
    const named = searched(
      visible.map((recipe) => ({ recipe, name: recipe.title ?? "" })),
      q,
    );
    return c.json(
      wrapped({
        recipes: named.slice(offset, offset + limit).map(({ recipe }) => recipe),
        total: named.length,
      }),
    );
  });

  api.post("/recipes", async (c) => {
    const createdById = signedIn(c);
    const isOfficial = isSuperadmin(createdById);
    const { status: _status, isPrivate = !isOfficial, ...body } = await bodyOf(c, recipeSchema);
    const recipe = {
      ...body,
      isPrivate,
      // What somebody shares waits for review.
      status: isOfficial || isPrivate ? "approved" : "pending",
      id: randomUUID(),
      createdById,
    } as StoredRecipe;
    return c.json(wrapped(recipes.put(recipe)), 201);
  });

  api.get("/recipes/:id", (c) => {
    signedIn(c);
    return c.json(wrapped(found(recipes.get(c.req.param("id")), "Recipe")));
  });

  api.put("/recipes/:id", async (c) => {
    const { id, isPrivate } = ownRecipe(c, c.req.param("id"));
    const { status, ...body } = await bodyOf(c, recipeSchema.partial());
    const isShared = isPrivate && body.isPrivate === false;
    const review = isSuperadmin(signedIn(c)) ? status && { status } : isShared && { status: "pending" };
    return c.json(wrapped(recipes.update(id, { ...body, ...review } as Partial<StoredRecipe>)));
  });

  api.patch("/recipes/:id", async (c) => {
    superadminOf(store, c);
    const { id } = found(recipes.get(c.req.param("id")), "Recipe");
    const schema = z.strictObject({ status: z.enum(["pending", "approved", "rejected"]) });
    return c.json(wrapped(recipes.update(id, await bodyOf(c, schema))));
  });

  api.delete("/recipes/:id", (c) => {
    const { id } = ownRecipe(c, c.req.param("id"));
    recipes.remove(id);
    return c.json(wrapped({ id }));
  });
}
