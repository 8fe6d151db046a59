import { isAvailableAsync, requestReview } from "expo-store-review";

/** Asks the phone to show its own review question, which it may or may not do. False when it has none. */
export async function requestStoreReview(): Promise<boolean> {
  if (!(await isAvailableAsync())) return false;
  await requestReview();
  return true;
}
