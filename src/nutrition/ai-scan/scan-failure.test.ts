import { type TextKey, type TextParams, translate } from "@/i18n/translate";
import { notice } from "@/platform/notice";
import { toastFoodScanFailure } from "./scan-failure";

const shown = jest.spyOn(notice, "error").mockReturnValue("");
const t = (key: TextKey, params?: TextParams) => translate("en", key, params);

test.each([
  [{ message: "All used (25 per day)", code: "AI_SCAN_DAILY_LIMIT", status: 429 }, "all 25 AI photo scans"],
  [{ message: "All used", code: "AI_SCAN_DAILY_LIMIT", status: 429 }, "all 20 AI photo scans"],
  [{ message: "AI_SCAN_DAILY_LIMIT", code: "COACH_AI_FOOD_DISABLED" }, "Your coach has not enabled"],
  [{ message: "Slow down", status: 429 }, "Too many scans"],
  [{ message: "No network", code: "OFFLINE" }, "needs a connection"],
  [{ message: "Request timed out after 90000 ms", code: "TIMEOUT" }, "Couldn't look up this meal"],
  [{ message: "The server failed", status: 500 }, "Couldn't scan this image"],
  [null, "Couldn't scan this image"],
])("%j is told as %s", (failure, words) => {
  toastFoodScanFailure(failure, t);
  expect(shown).toHaveBeenLastCalledWith(expect.stringContaining(words));
});

test("the error for a description doesn't mention an image", () => {
  toastFoodScanFailure({ message: "The server failed", status: 500 }, t, true);
  expect(shown).toHaveBeenLastCalledWith(expect.stringContaining("Couldn't look up this meal"));
});
