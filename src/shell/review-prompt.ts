import { deviceStorage, writeDeviceItem } from "@/platform/storage/device-storage";
import { requestStoreReview } from "@/platform/store-review";

const COMPLETED = "korvane:completedWorkoutsForReview";
const ASKED = "korvane:reviewPromptAsked";
export const WORKOUTS_BEFORE_REVIEW_PROMPT = 3;

function completedSoFar(): number {
  try {
    const count = Number(deviceStorage.getItem(COMPLETED));
    return Number.isFinite(count) && count > 0 ? count : 0;
  } catch {
    return 0;
  }
}

/** True if the storage can't be read: better no question than a second one. */
function wasAsked(): boolean {
  try {
    return deviceStorage.getItem(ASKED) === "1";
  } catch {
    return true;
  }
}

/** Counts a workout that has reached the server, and asks once for a review when there are enough. */
export async function recordCompletedWorkoutForReview(): Promise<"skipped" | "counted" | "requested"> {
  if (wasAsked()) return "skipped";
  const count = completedSoFar() + 1;
  writeDeviceItem(COMPLETED, String(count));
  if (count < WORKOUTS_BEFORE_REVIEW_PROMPT) return "counted";
  writeDeviceItem(ASKED, "1");
  try {
    return (await requestStoreReview()) ? "requested" : "skipped";
  } catch {
    return "skipped";
  }
}
