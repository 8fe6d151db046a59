import { deviceStorage } from "@/platform/storage/device-storage";
import { requestStoreReview } from "@/platform/store-review";
import { recordCompletedWorkoutForReview } from "./review-prompt";

jest.mock("@/platform/store-review", () => ({ requestStoreReview: jest.fn(async () => true) }));

const finish = async (workouts: number) => {
  const outcomes = [];
  for (let workout = 0; workout < workouts; workout++) outcomes.push(await recordCompletedWorkoutForReview());
  return outcomes;
};

beforeEach(() => {
  for (const key of deviceStorage.keys()) deviceStorage.removeItem(key);
  jest.mocked(requestStoreReview).mockClear();
});

test("asks after the third workout, and never again", async () => {
  deviceStorage.setItem("korvane:completedWorkoutsForReview", "many");
  expect(await finish(5)).toEqual(["counted", "counted", "requested", "skipped", "skipped"]);
  expect(requestStoreReview).toHaveBeenCalledTimes(1);
});

test("a failed question isn't repeated at each workout", async () => {
  jest.mocked(requestStoreReview).mockRejectedValueOnce(new Error("no store"));
  expect(await finish(4)).toEqual(["counted", "counted", "skipped", "skipped"]);
  expect(requestStoreReview).toHaveBeenCalledTimes(1);
});
