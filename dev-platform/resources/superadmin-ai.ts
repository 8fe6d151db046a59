import { randomUUID } from "node:crypto";
import { z } from "zod";
import { type AiContextConfig, SETTING_NUMBERS, SETTING_TEXTS } from "@/domain/staff/ai-context";
import { AI_SETTINGS_ID, aiSettingsOf, estimatesOf } from "../ai-context";
import { bodyOf, found, type Platform, queryOf, wrapped } from "../app";
import { foodsOf } from "../foods";
import { count } from "../shapes";
import { foodSchema } from "./foods";

const COST_THIS_MONTH = 18.42;

const configSchema = z.strictObject({
  ...Object.fromEntries(SETTING_TEXTS.map((name) => [name, z.string()])),
  ...Object.fromEntries(SETTING_NUMBERS.map((name) => [name, z.number().nonnegative()])),
});
const decisionSchema = z.discriminatedUnion("action", [
  z.strictObject({ action: z.literal("enrich") }),
  z.strictObject({ action: z.literal("reject") }),
  z.strictObject({ action: z.literal("approve"), food: foodSchema }),
]);
const limitSchema = z.object({ limit: count.default(50), status: z.string().optional() });

/** Food recognition: its settings, its costs, and foods that wait for a decision. */
export function registerSuperadminAi({ api, store }: Platform): void {
  const foods = foodsOf(store);
  const estimates = estimatesOf(store);
  const settings = aiSettingsOf(store);

  api.get("/superadmin/ai-context/config", (c) => {
    const { id: _id, ...config } = found(settings.get(AI_SETTINGS_ID), "Settings");
    return c.json(wrapped(config));
  });

  api.put("/superadmin/ai-context/config", async (c) => {
    const config = (await bodyOf(c, configSchema)) as AiContextConfig;
    settings.put({ id: AI_SETTINGS_ID, ...config });
    return c.json(wrapped(config));
  });

  api.get("/superadmin/ai-context/usage", (c) => {
    const cap = Number(settings.get(AI_SETTINGS_ID)?.monthlySpendCapUsd ?? 0);
    return c.json(
      wrapped({
        totalCostThisMonth: COST_THIS_MONTH,
        cacheHitRate: 0.835,
        matchRate: 0.71,
        fallbackRate: 0.064,
        spendCapEnabled: cap > 0,
        spendCapReached: cap > 0 && COST_THIS_MONTH >= cap,
        spendCapUsd: cap,
        spendCapUsedRatio: cap > 0 ? Math.min(1, COST_THIS_MONTH / cap) : 0,
        providerKeys: [
          { provider: "first", envVar: "AI_PROVIDER_KEY", configured: true },
          { provider: "second", envVar: "AI_FALLBACK_PROVIDER_KEY", configured: false },
        ],
      }),
    );
  });

  const waiting = () => estimates.filter(({ status }) => status === "pending");

  api.get("/superadmin/ai-context/pending-items", (c) =>
    c.json(wrapped(waiting().slice(0, queryOf(c, limitSchema).limit))),
  );

  api.patch("/superadmin/ai-context/pending-items/:id", async (c) => {
    const item = found(
      waiting().find(({ id }) => id === c.req.param("id")),
      "Waiting item",
    );
    const decision = await bodyOf(c, decisionSchema);
    if (decision.action === "enrich") {
      const name = item.name ?? "";
      const estimatedNutrition = {
        calories: 150,
        protein: 6,
        carbs: 20,
        fat: 5,
        ...item.estimatedNutrition,
        fiber: 2,
        sugar: 4,
        sodium: 80,
        names: { en: name, de: `${name} (de)`, ar: `${name} (ar)` },
        keywords: [name.toLowerCase()],
      };
      return c.json(wrapped(estimates.update(item.id, { estimatedNutrition })));
    }
    const isApproved = decision.action === "approve";
    if (isApproved) foods.put({ ...decision.food, id: randomUUID(), isVerified: true, status: "approved" });
    return c.json(wrapped(estimates.update(item.id, { status: isApproved ? "approved" : "rejected" })));
  });

  const doubtful = () => foods.filter(({ reviewStatus }) => reviewStatus === "flagged_for_review");

  api.get("/superadmin/ai-context/review-items", (c) =>
    c.json(wrapped(doubtful().slice(0, queryOf(c, limitSchema).limit))),
  );

  api.patch("/superadmin/ai-context/review-items/:id", async (c) => {
    const { id } = found(
      doubtful().find((food) => food.id === c.req.param("id")),
      "Flagged food",
    );
    const { action } = await bodyOf(c, z.strictObject({ action: z.enum(["keep", "delete"]) }));
    if (action === "delete") foods.remove(id);
    else foods.update(id, { reviewStatus: "confirmed_keep", flagReason: null });
    return c.json(wrapped({ id }));
  });
}
