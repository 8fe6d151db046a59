import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { Food } from "@/domain/nutrition/records";
import { flagFood } from "../ai-context";
import { bodyOf, found, type Platform, queryOf, refuse, signedIn, wrapped } from "../app";
import { foodsOf, productsOf } from "../foods";
import { peopleOf } from "../people";
import { correctedQuery, searched } from "../search";
import { count, type FieldsOf, listOf, localizedText, macros, numeric, text } from "../shapes";

export const foodSchema = z.object({
  ...macros,
  name: localizedText,
  brandName: z.string().nullable().optional(),
  servingSize: numeric.optional(),
  servingUnit: z.string().nullable().optional(),
  fiber: numeric.optional(),
  sugar: numeric.optional(),
  sodium: numeric.optional(),
  category: z.string().nullable().optional(),
  barcode: z.string().nullable().optional(),
  visibility: z.string().optional(),
  sourceType: z.string().default("user_submitted"),
  imageUrl: z.string().nullable().optional(),
  locale: z.string().nullable().optional(),
  keywords: z.string().nullable().optional(),
  dietaryType: z.unknown().optional(),
} satisfies FieldsOf<
  Food,
  "isVerified" | "status" | "reviewStatus" | "flagReason" | "flaggedAt" | "displayName"
> &
  Record<"visibility", z.ZodType>);

const STARTER_PACK_VERSION = "2026-01";
const normalized = (category: string) => category.toLowerCase().replace(/[^a-z0-9]+/g, "");

export function registerFoods({ api, store }: Platform): void {
  const foods = foodsOf(store);
  const products = productsOf(store);
  const people = peopleOf(store);

  /** The library and what the person added; a food of someone else is seen once it has been approved. */
  const visibleTo = (me: string) =>
    foods.filter(({ status, createdById }) => status === "approved" || createdById === me);

  api.get("/foods", (c) => {
    const me = signedIn(c);
    const {
      q,
      category,
      pending,
      limit = 40,
      offset = 0,
    } = queryOf(
      c,
      z.object({
        q: z.string().optional(),
        category: listOf(text).optional(),
        pending: z.literal("1").optional(),
        limit: count.optional(),
        offset: count.optional(),
      }),
    );
    const wanted = category?.map(normalized);
    const looksAfterAll = people.get(me)?.role === "superadmin";
    const all = looksAfterAll ? foods.filter(({ status }) => status !== "private") : visibleTo(me);
    const visible = pending ? all.filter(({ status }) => status === "pending") : all;
    const typed = searched(visible, q);
    const corrected = q && typed.length === 0 ? correctedQuery(visible, q) : null;
    const list = (corrected ? searched(visible, corrected) : typed).filter(
      (food) => !wanted || wanted.includes(normalized(food.category ?? "")),
    );
    return c.json({
      ...wrapped(list.slice(offset, offset + limit)),
      hasMore: list.length > offset + limit,
      ...(looksAfterAll && { total: list.length }),
      ...(corrected && { correctedQuery: corrected }),
    });
  });

  api.get("/foods/starter-pack", (c) => {
    signedIn(c);
    return c.json({
      foods: foods.filter(({ isVerified }) => Boolean(isVerified)),
      version: STARTER_PACK_VERSION,
    });
  });

  api.get("/foods/discover", (c) => {
    const list = visibleTo(signedIn(c));
    const isLight = ({ category }: Food) => ["fruits", "vegetables", "legumes"].includes(category ?? "");
    const sections = [
      { sectionKey: "popular", foods: list.filter((_food, index) => index % 3 === 1).slice(0, 20) },
      { sectionKey: "cohort", foods: list.filter(({ protein }) => Number(protein) >= 15).slice(0, 20) },
      { sectionKey: "trending", foods: list.filter((_food, index) => index % 4 === 0).slice(0, 20) },
      { sectionKey: "healthy", foods: list.filter(isLight).slice(0, 100) },
    ];
    return c.json(wrapped({ sections }));
  });

  const withBarcode = (code: string, me: string) => visibleTo(me).find(({ barcode }) => barcode === code);

  // The first lookup of a product from the open database copies it into the library.
  api.get("/foods/barcode/:code", (c) => {
    const me = signedIn(c);
    const barcode = c.req.param("code");
    const known = withBarcode(barcode, me);
    if (known) return c.json(wrapped({ food: known, source: "catalogue" }));
    const product = products.get(barcode);
    if (!product) return refuse(404, "No product has this barcode", "BARCODE_NOT_FOUND");
    const { quantity: _pack, ...values } = product;
    const food = foods.put({
      ...values,
      id: randomUUID(),
      barcode,
      servingSize: 100,
      isVerified: false,
      sourceType: "import",
      status: "approved",
    });
    return c.json(wrapped({ food, source: "openfoodfacts" }));
  });

  api.get("/foods/openfoodfacts", (c) => {
    const me = signedIn(c);
    const { q } = queryOf(c, z.object({ q: text }));
    const results = searched(products.all(), q).map(({ id: barcode, ...product }) => ({
      ...product,
      barcode,
      foodId: withBarcode(barcode, me)?.id,
    }));
    return c.json(wrapped({ results }));
  });

  api.post("/foods", async (c) => {
    const createdById = signedIn(c);
    const body = await bodyOf(c, foodSchema);
    const isOfficial = people.get(createdById)?.role === "superadmin";
    const food = foods.put({
      ...body,
      id: randomUUID(),
      createdById,
      isVerified: isOfficial,
      status: isOfficial ? "approved" : body.visibility === "private" ? "private" : "pending",
    });
    return c.json(wrapped(food), 201);
  });

  // A deleted food returns a 404, at which phones remove their copy. Plans and logs that refer to it embed its record.
  api.get("/foods/:id", (c) => {
    signedIn(c);
    return c.json(found(foods.get(c.req.param("id")), "Food"));
  });

  api.post("/foods/:id/interactions", (c) => {
    signedIn(c);
    return c.json({ success: true });
  });

  api.post("/foods/:id/review", async (c) => {
    signedIn(c);
    const { id } = found(foods.get(c.req.param("id")), "Food");
    const { reason } = await bodyOf(c, z.object({ reason: z.string() }));
    flagFood(store, id, reason);
    return c.json({ success: true }, 201);
  });
}
