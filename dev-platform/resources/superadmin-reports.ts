import { z } from "zod";
import { CONSENT_VERSION, isAcceptAll, isRejectAll, OPTIONAL_CATEGORY_IDS } from "@/domain/consent";
import { bodyOf, found, type Platform, queryOf, wrapped } from "../app";
import { companiesOf } from "../companies";
import { foodsOf } from "../foods";
import { peopleOf } from "../people";
import { count, text } from "../shapes";
import { type Decision, decisionsOf } from "./consent";
import { ERROR_SOURCES, errorsOf } from "./logs";
import { recipesOf } from "./recipes";

const DAY_MS = 86_400_000;
const newestFirst = (a: { createdAt?: string | null }, b: { createdAt?: string | null }) =>
  (b.createdAt ?? "").localeCompare(a.createdAt ?? "");

/** The items grouped by a key. */
const countBy = <Item>(items: readonly Item[], keyOf: (item: Item) => string): [string, Item[]][] => {
  const groups = new Map<string, Item[]>();
  for (const item of items) groups.set(keyOf(item), [...(groups.get(keyOf(item)) ?? []), item]);
  return [...groups];
};

/** What people allow; of each person the latest decision counts. */
function consentFigures(all: readonly Decision[], days: number) {
  const since = new Date(Date.now() - days * DAY_MS).toISOString();
  const decisions = all
    .filter(({ createdAt }) => createdAt >= since)
    .sort((a, b) => a.createdAt.localeCompare(b.createdAt));
  const latest = [...new Map(decisions.map((decision) => [decision.userId, decision])).values()];
  const allowing = (rows: readonly Decision[], category: (typeof OPTIONAL_CATEGORY_IDS)[number]) =>
    rows.filter(({ choices }) => choices[category]).length;
  const [acceptAll, rejectAll] = [isAcceptAll, isRejectAll].map(
    (holds) => latest.filter(({ choices }) => holds(choices)).length,
  ) as [number, number];
  return {
    decidedIdentities: latest.length,
    totalDecisions: decisions.length,
    acceptAll,
    rejectAll,
    partial: latest.length - acceptAll - rejectAll,
    marketingAudience: allowing(latest, "marketing"),
    optIn: Object.fromEntries(OPTIONAL_CATEGORY_IDS.map((id) => [id, allowing(latest, id)])),
    staleVersion: latest.filter(({ version }) => version < CONSENT_VERSION).length,
    byDay: countBy(decisions, ({ createdAt }) => createdAt.slice(0, 10)).map(([day, rows]) => ({
      day,
      acceptAll: rows.filter(({ choices }) => isAcceptAll(choices)).length,
      total: rows.length,
    })),
    byLocale: countBy(latest, ({ language = "en" }) => language).map(([locale, rows]) => ({
      locale,
      total: rows.length,
      analytics: allowing(rows, "analytics"),
      marketing: allowing(rows, "marketing"),
    })),
    bySource: countBy(latest, ({ source }) => source).map(([source, rows]) => ({
      source,
      count: rows.length,
    })),
  };
}

/** What the superadmin reads about the platform as a whole. */
export function registerSuperadminReports({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);
  const errors = errorsOf(store);

  api.get("/superadmin/stats", (c) => {
    const foods = foodsOf(store).filter(({ status }) => status === "pending");
    const recipes = recipesOf(store).filter(({ status }) => status === "pending");
    const companies = companiesOf(store).all().sort(newestFirst);
    const thisMonth = new Date().toISOString().slice(0, 7);
    const waiting = (kind: string, id: string, name: unknown, createdById: unknown) => ({
      kind,
      id,
      name,
      createdByName: accounts.get(String(createdById))?.name,
    });
    return c.json(
      wrapped({
        pendingFoods: foods.length,
        pendingRecipes: recipes.length,
        pendingItems: [
          ...foods.map(({ id, name, createdById }) => waiting("food", id, name, createdById)),
          ...recipes.map(({ id, title, createdById }) => waiting("recipe", id, title, createdById)),
        ]
          .reverse()
          .slice(0, 10),
        recentCompanies: companies.slice(0, 5),
        totalCompanies: companies.length,
        companiesThisMonth: companies.filter(({ createdAt }) => createdAt?.startsWith(thisMonth)).length,
        totalCoaches: people.filter(({ role }) => role === "coach").length,
        totalClients: people.filter(({ role }) => role === "client").length,
      }),
    );
  });

  api.get("/superadmin/consent", (c) => {
    const { days } = queryOf(c, z.object({ days: count.default(30) }));
    return c.json(wrapped(consentFigures(decisionsOf(store).all(), days)));
  });

  api.get("/superadmin/errors", (c) => {
    const { source, includeResolved } = queryOf(
      c,
      z.object({
        source: z.enum(ERROR_SOURCES).optional(),
        includeResolved: z.enum(["true", "false"]).optional(),
      }),
    );
    const events = errors
      .filter((one) => (!source || one.source === source) && (!one.resolvedAt || includeResolved === "true"))
      .sort((a, b) => b.lastSeenAt.localeCompare(a.lastSeenAt));
    return c.json(wrapped({ events, unresolved: errors.filter(({ resolvedAt }) => !resolvedAt).length }));
  });

  api.patch("/superadmin/errors", async (c) => {
    const { id, resolved } = await bodyOf(c, z.strictObject({ id: text, resolved: z.boolean() }));
    found(errors.get(id), "Report");
    return c.json(wrapped(errors.update(id, { resolvedAt: resolved ? new Date().toISOString() : null })));
  });

  api.delete("/superadmin/errors", (c) =>
    c.json(wrapped({ deleted: errors.removeWhere(({ resolvedAt }) => resolvedAt !== null) })),
  );
}
