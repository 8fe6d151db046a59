import type { SoloSlotFood } from "@/domain/nutrition/solo-slots";
import { entryOfRecord } from "@/sync/changes/record-ids";

/** The key of a food's row. The server's ids replace those of a new food, but its row isn't remounted. */
export const loggedFoodKey = ({ mealLog, logFood }: SoloSlotFood): string =>
  `${entryOfRecord(mealLog.id ?? "")} ${mealLog.foods?.indexOf(logFood)}`;
