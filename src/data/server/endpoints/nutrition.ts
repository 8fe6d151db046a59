import { api, type RequestOptions } from "../api";
import { body, del, get, post, put, query } from "./row";

/** What was eaten, against which goals, and what the AI makes of it. */
export const nutrition = {
  log: post("/nutrition-logs", body),
  deleteLog: del("/nutrition-logs/:mealLogId"),
  profile: get("/nutrition-profile"),
  upsertProfile: post("/nutrition-profile", body),
  mealSlotPrefs: get("/nutrition-profile/meal-slots"),
  saveMealSlotPrefs: put("/nutrition-profile/meal-slots", body),
  clientProfile: get("/nutrition-profile/client", query),
  upsertClientProfile: post("/nutrition-profile/client", body),
  adherence: get("/meal-plan-adherence", query),
  setAdherence: post("/meal-plan-adherence", body),
  updateAdherence: put("/meal-plan-adherence", body),
  supplementLogs: get("/supplement-logs", query),
  logSupplement: post("/supplement-logs", body),
  scanFoodText: post("/ai/food-scan", body),
  scanFoodImage: <Answer = unknown>(form: FormData, options?: RequestOptions) =>
    api.postForm<Answer>("/ai/food-scan", form, options),
  generateWorkout: post("/ai/generate-workout", body),
};
