import { randomUUID } from "node:crypto";
import { z } from "zod";
import { createFormFromProfile, previewTargets } from "@/domain/nutrition/calculator-form";
import type { AdherenceRecord, NutritionProfile, SupplementLog } from "@/domain/nutrition/records";
import { createAccess } from "../access";
import { bodyOf, type Platform, queryOf, signedIn, wrapped } from "../app";
import { count, day, type FieldsOf, numeric, text } from "../shapes";
import type { Row, Store } from "../store";
import { todayOf } from "../today";
import { supplementsOf } from "./supplements";

export type StoredProfile = Row & NutritionProfile;
/** By the person's id. */
export const profilesOf = (store: Store) => store.table<StoredProfile>("nutritionProfiles");

const TARGETS = ["targetCalories", "targetProteinG", "targetCarbsG", "targetFatG"] as const;

/** The targets calculated from the body data; none while these are incomplete. */
function suggestedTargets(profile: NutritionProfile): NutritionProfile {
  const { kcal, protein, carbs, fat } = previewTargets(createFormFromProfile(profile));
  return kcal > 0
    ? { targetCalories: kcal, targetProteinG: protein, targetCarbsG: carbs, targetFatG: fat }
    : {};
}

/** A profile as the API returns it: targets that were never set are calculated from the body data. */
function withTargets({ id: _id, ...profile }: StoredProfile): NutritionProfile {
  const suggested = suggestedTargets(profile);
  const targets = TARGETS.map((field) => [field, profile[field] ?? suggested[field]]);
  return { ...profile, ...Object.fromEntries(targets) };
}

/** A target that equals the suggestion isn't stored, so that it goes on following the body data. */
function withoutSuggested(fields: NutritionProfile, profile: NutritionProfile): NutritionProfile {
  const suggested = suggestedTargets(profile);
  const notOwn = TARGETS.filter((field) => fields[field] && Number(fields[field]) === suggested[field]);
  return { ...fields, ...Object.fromEntries(notOwn.map((field) => [field, null])) };
}

const choice = z.string().nullable().optional();

export const profileSchema = z.object({
  weightKg: numeric.optional(),
  heightCm: numeric.optional(),
  ageYears: numeric.optional(),
  gender: choice,
  goal: choice,
  activityLevel: choice,
  bodyFatPercent: numeric.optional(),
  targetCalories: numeric.optional(),
  targetProteinG: numeric.optional(),
  targetCarbsG: numeric.optional(),
  targetFatG: numeric.optional(),
  mealsPerDay: numeric.optional(),
  snacksPerDay: numeric.optional(),
  targetSteps: numeric.optional(),
} satisfies FieldsOf<NutritionProfile, "coachName">);

const clock = z.string().regex(/^\d{1,2}:\d{2}$/);
const slotsSchema = z.object({
  ramadanMode: z.boolean().optional(),
  mealSlotLabels: z.record(z.string(), z.string()).optional(),
  iftarTime: clock.optional(),
  suhoorTime: clock.optional(),
});

const adherenceSchema = z.object({
  date: day,
  planId: z.string().nullable().optional(),
  records: z.array(
    z.object({
      planMealFoodId: text,
      status: z.enum(["accepted", "skipped"]),
      mealLogId: z.string().nullable().optional(),
    }),
  ),
});

const intakeSchema = z.object({
  supplementId: text,
  dosage: z.string().nullable().optional(),
  notes: z.string().nullable().optional(),
  takenAt: z.string().optional(),
  date: day.optional(),
});

type StoredAdherence = Row & {
  userId: string;
  logDate: string;
  planId: string | null;
  records: AdherenceRecord[];
};
export const adherenceOf = (store: Store) => store.table<StoredAdherence>("adherence");

export type StoredIntake = SupplementLog & {
  id: string;
  clientId: string;
  supplementId: string;
  takenAt: string;
};

export const intakesOf = (store: Store) => store.table<StoredIntake>("supplementLogs");

export function registerNutrition({ api, store, accounts }: Platform): void {
  const profiles = profilesOf(store);
  const slots = store.table<Row & z.output<typeof slotsSchema>>("mealSlotPreferences");
  const adherence = adherenceOf(store);
  const intakes = intakesOf(store);
  const supplements = supplementsOf(store);
  const { readingOf, subjectOf } = createAccess({ store });

  const profileOf = (seen: Store, userId: string) =>
    withTargets(profilesOf(seen).get(userId) ?? { id: userId });
  const saveProfile = (userId: string, fields: NutritionProfile) => {
    const known = profiles.get(userId) ?? { id: userId };
    return withTargets(profiles.put({ ...known, ...withoutSuggested(fields, known) }));
  };

  api.get("/nutrition-profile", (c) => {
    const me = signedIn(c);
    const coachId = store.table<Row & { coachId: string | null }>("people").get(me)?.coachId;
    return c.json(
      wrapped({ ...profileOf(store, me), coachName: coachId ? accounts.get(coachId)?.name : null }),
    );
  });

  api.post("/nutrition-profile", async (c) => {
    const me = signedIn(c);
    return c.json(wrapped(saveProfile(me, await bodyOf(c, profileSchema))));
  });

  api.get("/nutrition-profile/client", (c) => {
    const { clientId } = queryOf(c, z.object({ clientId: text }));
    return c.json(wrapped(profileOf(...readingOf(c, clientId))));
  });

  api.post("/nutrition-profile/client", async (c) => {
    const { clientId, ...fields } = await bodyOf(c, profileSchema.extend({ clientId: text }));
    return c.json(wrapped(saveProfile(subjectOf(c, clientId), fields)));
  });

  api.get("/nutrition-profile/meal-slots", (c) => {
    const { id: _id, ...preferences } = slots.get(signedIn(c)) ?? { id: "" };
    return c.json({ ramadanMode: false, mealSlotLabels: {}, ...preferences });
  });

  api.put("/nutrition-profile/meal-slots", async (c) => {
    const id = signedIn(c);
    const { id: _id, ...preferences } = slots.put({
      ...slots.get(id),
      ...(await bodyOf(c, slotsSchema)),
      id,
    });
    return c.json(preferences);
  });

  api.get("/meal-plan-adherence", (c) => {
    const query = queryOf(c, z.object({ date: day.optional(), userId: text.optional() }));
    const [seen, userId] = readingOf(c, query.userId);
    const logDate = query.date ?? todayOf(c);
    return c.json(
      wrapped(adherenceOf(seen).get(`${userId}:${logDate}`) ?? { logDate, planId: null, records: [] }),
    );
  });

  // The list is the complete one of the day, and replaces the previous one.
  api.on(["POST", "PUT"], "/meal-plan-adherence", async (c) => {
    const userId = signedIn(c);
    const { date: logDate, planId = null, records } = await bodyOf(c, adherenceSchema);
    return c.json(wrapped(adherence.put({ id: `${userId}:${logDate}`, userId, logDate, planId, records })));
  });

  api.get("/supplement-logs", (c) => {
    const query = queryOf(
      c,
      z.object({ date: day.optional(), clientId: text.optional(), limit: count.optional() }),
    );
    const [seen, clientId] = readingOf(c, query.clientId);
    const list = intakesOf(seen).filter(
      (log) => log.clientId === clientId && (!query.date || log.takenAt.startsWith(query.date)),
    );
    const shown = list.reverse().slice(0, query.limit || undefined);
    return c.json(
      wrapped(
        shown.map((log) => ({ ...log, supplement: supplements.getWithDeleted(log.supplementId) ?? null })),
      ),
    );
  });

  api.post("/supplement-logs", async (c) => {
    const clientId = signedIn(c);
    const {
      date,
      takenAt = date ? `${date}T12:00:00.000Z` : new Date().toISOString(),
      ...body
    } = await bodyOf(c, intakeSchema);
    return c.json(wrapped(intakes.put({ ...body, id: randomUUID(), clientId, takenAt })), 201);
  });
}
