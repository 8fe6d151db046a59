import { randomUUID } from "node:crypto";
import { z } from "zod";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, queryOf, type Request, refuse, signedIn, wrapped } from "../app";
import { foodsOf } from "../foods";
import { notify } from "../notify";
import {
  activePlansOf,
  copiedMeal,
  DAY_TYPES,
  mealFoodSchema,
  newMeal,
  newMealFood,
  planSchema,
  plansOf,
  type StoredMealFood,
  type StoredPlan,
  type StoredPlanMeal,
  shownMealFood,
  shownPlan,
  templatesOf,
} from "../nutrition-plans";
import { text } from "../shapes";

const dayType = z.enum(DAY_TYPES);

const assignSchema = mealFoodSchema.extend({
  planId: text,
  planMealId: z.string().nullable().optional(),
  dayType: dayType.default("everyday"),
  mealTiming: z.string().default("08:00"),
  mealName: z.string().optional(),
});

export function registerPlans({ api, store }: Platform): void {
  const plans = plansOf(store);
  const templates = templatesOf(store);
  const foods = foodsOf(store);
  const { readingOf, subjectOf } = createAccess({ store });

  /** The plan, if the caller may change it; a coached client's belongs to the coach. */
  const planToEdit = (c: Request, plan: StoredPlan | undefined): StoredPlan => {
    const me = signedIn(c);
    const { clientId, coachId, ...rest } = found(plan, "Plan");
    subjectOf(c, clientId);
    if (me === clientId && coachId !== clientId) refuse(403, "Your coach looks after this plan", "FORBIDDEN");
    return { ...rest, clientId, coachId };
  };
  const saveMeals = (plan: StoredPlan, meals: StoredPlanMeal[]) =>
    plans.put({ ...plan, meals, updatedAt: new Date().toISOString() });
  const planWithMeal = (id: string) => plans.find(({ meals }) => meals.some((meal) => meal.id === id));
  const planWithFood = (id: string) =>
    plans.find(({ meals }) => meals.some((meal) => meal.foods.some((food) => food.id === id)));

  const newPlan = (me: string, clientId: string, fields: Partial<StoredPlan>): StoredPlan => {
    const createdAt = new Date().toISOString();
    const plan = {
      meals: [],
      ...fields,
      id: randomUUID(),
      clientId,
      coachId: me,
      createdById: me,
      status: "active",
      isActive: true,
    };
    if (clientId !== me)
      notify(store, clientId, {
        type: "plan_created",
        title: "New meal plan",
        body: "Your coach has made a meal plan for you.",
      });
    return plans.put({ ...plan, createdAt, updatedAt: createdAt, startDate: createdAt });
  };

  api.get("/plans/active", (c) => {
    const { clientId } = queryOf(c, z.object({ clientId: text.optional() }));
    return c.json(wrapped(activePlansOf(...readingOf(c, clientId))));
  });

  api.post("/plans/active", async (c) => {
    const { clientId, meals, ...body } = await bodyOf(c, planSchema.extend({ clientId: text.optional() }));
    const plan = newPlan(signedIn(c), subjectOf(c, clientId), { ...body, meals: meals.map(newMeal) });
    return c.json(wrapped(shownPlan(store, plan)), 201);
  });

  api.put("/plans/active/:id", async (c) => {
    const plan = planToEdit(c, plans.get(c.req.param("id")));
    const { meals, ...body } = await bodyOf(c, planSchema.partial());
    return c.json(
      wrapped(shownPlan(store, saveMeals({ ...plan, ...body }, meals?.map(newMeal) ?? plan.meals))),
    );
  });

  api.delete("/plans/active/:id", (c) => {
    const { id } = planToEdit(c, plans.get(c.req.param("id")));
    plans.remove(id);
    return c.json(wrapped({ id }));
  });

  api.post("/plans/clone", async (c) => {
    const body = await bodyOf(
      c,
      z.object({ sourceTemplateId: text, targetClientId: text, planName: z.string().optional() }),
    );
    const { name, description, durationWeeks, daysPerWeek, meals } = found(
      templates.get(body.sourceTemplateId),
      "Template",
    );
    const plan = newPlan(signedIn(c), subjectOf(c, body.targetClientId), {
      name: body.planName || name,
      description,
      durationWeeks,
      daysPerWeek,
      meals: meals.map((meal) => copiedMeal(meal)),
    });
    return c.json(wrapped(shownPlan(store, plan)), 201);
  });

  // The copied day replaces the target day's meals.
  api.post("/plans/day-copy", async (c) => {
    const { planId, sourceDayType, targetDayType } = await bodyOf(
      c,
      z.object({ planId: text, sourceDayType: dayType, targetDayType: dayType }),
    );
    const plan = planToEdit(c, plans.get(planId));
    if (sourceDayType === targetDayType) refuse(400, "A day can't be copied onto itself", "SAME_DAY");
    const copies = plan.meals
      .filter((meal) => meal.dayType === sourceDayType)
      .map((meal) => copiedMeal(meal, { dayType: targetDayType }));
    if (copies.length === 0) refuse(400, "There is nothing to copy on this day", "EMPTY_DAY");
    const saved = saveMeals(plan, [
      ...plan.meals.filter((meal) => meal.dayType !== targetDayType),
      ...copies,
    ]);
    return c.json(wrapped(shownPlan(store, saved)));
  });

  api.post("/plans/meals", async (c) => {
    const schema = z.object({
      planId: text,
      name: text,
      dayTypes: z.array(dayType).min(1),
      mealTiming: z.string().optional(),
    });
    const { planId, dayTypes, ...body } = await bodyOf(c, schema);
    const plan = planToEdit(c, plans.get(planId));
    const added = dayTypes.map((type) => newMeal({ ...body, dayType: type }));
    saveMeals(plan, [...plan.meals, ...added]);
    return c.json(wrapped(added), 201);
  });

  api.patch("/plans/meals/:id", async (c) => {
    const id = c.req.param("id");
    const plan = planToEdit(c, found(planWithMeal(id), "Meal"));
    const { name } = await bodyOf(c, z.object({ name: text }));
    const meals = plan.meals.map((meal) => (meal.id === id ? { ...meal, name } : meal));
    saveMeals(plan, meals);
    return c.json(wrapped(meals.find((meal) => meal.id === id)));
  });

  api.delete("/plans/meals/:id", (c) => {
    const id = c.req.param("id");
    const plan = planToEdit(c, found(planWithMeal(id), "Meal"));
    saveMeals(
      plan,
      plan.meals.filter((meal) => meal.id !== id),
    );
    return c.json(wrapped({ id }));
  });

  api.post("/plans/meal-assign", async (c) => {
    const {
      planId,
      planMealId,
      dayType: type,
      mealTiming,
      mealName,
      ...body
    } = await bodyOf(c, assignSchema);
    const plan = planToEdit(c, plans.get(planId));
    found(foods.getWithDeleted(body.foodId), "Food");
    const known = planMealId
      ? found(
          plan.meals.find(({ id }) => id === planMealId),
          "Meal",
        )
      : plan.meals.find(
          (meal) =>
            meal.dayType === type && (mealName ? meal.name === mealName : meal.mealTiming === mealTiming),
        );
    const meal = known ?? newMeal({ name: mealName ?? "Meal", dayType: type, mealTiming });
    const food = newMealFood(body);
    const filled = { ...meal, foods: [...meal.foods, food] };
    saveMeals(
      plan,
      known ? plan.meals.map((one) => (one === known ? filled : one)) : [...plan.meals, filled],
    );
    return c.json(wrapped(shownMealFood(foods, food)), 201);
  });

  const changeFoods = (plan: StoredPlan, change: (list: StoredMealFood[]) => StoredMealFood[]) =>
    saveMeals(
      plan,
      plan.meals.map((meal) => ({ ...meal, foods: change(meal.foods) })),
    );

  api.patch("/plans/meal-food/:id", async (c) => {
    const id = c.req.param("id");
    const plan = planToEdit(c, found(planWithFood(id), "Planned food"));
    const body = await bodyOf(c, mealFoodSchema.partial());
    changeFoods(plan, (list) => list.map((food) => (food.id === id ? { ...food, ...body } : food)));
    return c.json(wrapped({ id, ...body }));
  });

  api.delete("/plans/meal-food/:id", (c) => {
    const id = c.req.param("id");
    const plan = planToEdit(c, found(planWithFood(id), "Planned food"));
    changeFoods(plan, (list) => list.filter((food) => food.id !== id));
    return c.json(wrapped({ id }));
  });
}
