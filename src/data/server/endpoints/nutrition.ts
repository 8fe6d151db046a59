import type { MealSlotPrefs } from "@/domain/nutrition/meal-slot-prefs";
import type {
  AdherenceDay,
  FoodScanResult,
  MealLog,
  NutritionProfile,
  SupplementLog,
} from "@/domain/nutrition/records";
import type { Reply } from "@/domain/replies";
import type { WorkoutProposal } from "@/domain/training/records";
import { api, type RequestOptions } from "../api";
import { body, del, get, post, put, query } from "./row";

/** What was eaten, against which goals, and what the AI makes of it. */
export const nutrition = {
  log: post("/nutrition-logs", body).answers<Reply<MealLog>>(),
  deleteLog: del("/nutrition-logs/:mealLogId"),
  profile: get("/nutrition-profile").answers<Reply<NutritionProfile>>(),
  upsertProfile: post("/nutrition-profile", body),
  mealSlotPrefs: get("/nutrition-profile/meal-slots").answers<Reply<MealSlotPrefs>>(),
  saveMealSlotPrefs: put("/nutrition-profile/meal-slots", body),
  clientProfile: get("/nutrition-profile/client", query).answers<Reply<NutritionProfile>>(),
  upsertClientProfile: post("/nutrition-profile/client", body),
  adherence: get("/meal-plan-adherence", query).answers<Reply<AdherenceDay>>(),
  setAdherence: post("/meal-plan-adherence", body),
  updateAdherence: put("/meal-plan-adherence", body),
  supplementLogs: get("/supplement-logs", query).answers<Reply<SupplementLog[]>>(),
  logSupplement: post("/supplement-logs", body).answers<Reply<SupplementLog>>(),
  scanFoodText: post("/ai/food-scan", body).answers<Reply<FoodScanResult>>(),
  scanFoodImage: (form: FormData, options?: RequestOptions) =>
    api.postForm<Reply<FoodScanResult>>("/ai/food-scan", form, options),
  generateWorkout: post("/ai/generate-workout", body).answers<Reply<WorkoutProposal>>(),
};
