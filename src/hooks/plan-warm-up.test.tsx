import { renderHook, waitFor } from "@testing-library/react-native";
import { cacheMediaUrlsAsync } from "@/data/device/media-cache";
import { getOfflineNutritionPlans, getOfflineTrainingRoutines } from "@/data/device/offline-plans";
import { library } from "@/data/server/endpoints/library";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { withCache } from "../../test/with-cache";
import { usePrefetchPlanMedia } from "./plan-warm-up";
import { programRepository } from "./program-repository";

jest.mock("@/data/device/media-cache", () => ({
  cacheMediaUrlsAsync: jest.fn(),
  clearMediaCache: jest.fn(),
}));
jest.mock("@/data/server/endpoints/plans", () => ({ plans: { active: jest.fn() } }));
jest.mock("@/data/server/endpoints/library", () => ({ library: { exercisesByIds: jest.fn() } }));
jest.mock("./program-repository", () => ({
  programRepository: {
    listRoutines: jest.fn(),
    listPrograms: jest.fn(async () => []),
    getProgram: jest.fn(),
  },
}));

const rice = { id: "rice", imageUrl: " /media/rice.jpg " };
const plan = {
  id: "p",
  status: "active",
  meals: [{ id: "m", foods: [{ id: "f", food: rice }, { id: "g" }] }],
};
const own = { id: "own", assignedToId: "mia", exercises: [{ id: "r", exerciseId: "squat" }, { id: "s" }] };

test("keeps own plans on the device, with the pictures of what they show", async () => {
  jest.mocked(plans.active).mockResolvedValue([plan] as never);
  jest
    .mocked(programRepository.listRoutines)
    .mockResolvedValue([
      own,
      { id: "template", isTemplate: true },
      { id: "other", assignedToId: "tom" },
    ] as never);
  jest
    .mocked(library.exercisesByIds)
    .mockResolvedValue({ data: [{ id: "squat", imageUrl: "/media/squat.jpg" }] } as never);
  const { client, wrapper } = withCache();
  client.setQueryData(queryKeys.me, { id: "mia" });

  renderHook(() => usePrefetchPlanMedia(), { wrapper });
  await waitFor(() =>
    expect(cacheMediaUrlsAsync).toHaveBeenCalledWith(["/media/rice.jpg", "/media/squat.jpg"]),
  );
  expect(await getOfflineNutritionPlans()).toEqual([plan]);
  expect((await getOfflineTrainingRoutines()).map(({ id }) => id)).toEqual(["own"]);
  expect(library.exercisesByIds).toHaveBeenCalledWith(["squat"]);
});
