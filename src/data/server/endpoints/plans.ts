import type { NutritionPlan, PlanSupplement, SupplementTemplate } from "@/domain/nutrition/records";
import type { Reply } from "@/domain/replies";
import { body, del, fields, get, patch, post, put, query } from "./row";

/** Meal plans, their meals and foods, plan templates, supplement plans and their templates. */
export const plans = {
  active: get("/plans/active", query).answers<Reply<NutritionPlan[]>>(),
  createActive: post("/plans/active", body).answers<Reply<NutritionPlan>>(),
  updateActive: put("/plans/active/:planId", body),
  deleteActive: del("/plans/active/:planId"),
  clone: post("/plans/clone", body),
  dayCopy: post("/plans/day-copy", body),
  mealAssign: post("/plans/meal-assign", body),
  updateMealFood: patch("/plans/meal-food/:mealFoodId", body),
  mealAlternatives: get("/plans/meal-actions?planMealId=:planMealId"),
  mealAction: post("/plans/meal-actions", body),
  deleteMealFood: del("/plans/meal-food/:mealFoodId"),
  createMeal: post("/plans/meals", body),
  renameMeal: patch("/plans/meals/:mealId", fields<{ name: string }>()),
  deleteMeal: del("/plans/meals/:mealId"),
  templates: get("/plans/templates", query).answers<Reply<NutritionPlan[]>>(),
  createTemplate: post("/plans/templates", body).answers<Reply<NutritionPlan>>(),
  updateTemplate: put("/plans/templates/:templateId", body).answers<Reply<NutritionPlan>>(),
  deleteTemplate: del("/plans/templates/:templateId"),
  supplements: get("/plan-supplements", query).answers<Reply<PlanSupplement[]>>(),
  addSupplement: post("/plan-supplements", body),
  removeSupplement: del("/plan-supplements", body),
  supplementTemplates: get("/supplement-templates").answers<Reply<SupplementTemplate[]>>(),
  supplementTemplate: get("/supplement-templates/:templateId"),
  createSupplementTemplate: post("/supplement-templates", body),
  updateSupplementTemplate: put("/supplement-templates/:templateId", body),
  deleteSupplementTemplate: del("/supplement-templates/:templateId"),
  assignSupplementTemplate: post("/supplement-templates/:templateId/assign", fields<{ clientId: string }>()),
};
