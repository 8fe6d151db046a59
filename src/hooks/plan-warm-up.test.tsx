import { act, renderHook, waitFor } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { cacheMediaUrlsAsync } from "@/data/device/media-cache";
import {
  clearPlanOfflineCache,
  getOfflineNutritionPlans,
  getOfflineTrainingRoutines,
} from "@/data/device/offline-plans";
import { library } from "@/data/server/endpoints/library";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { withCache } from "../../test/with-cache";
import { usePrefetchPlanMedia } from "./plan-warm-up";
import { programRepository } from "./training/program-repository";

jest.mock("@/data/device/media-cache", () => ({
  cacheMediaUrlsAsync: jest.fn(),
  clearMediaCache: jest.fn(),
}));
jest.mock("@/data/server/endpoints/plans", () => ({ plans: { active: jest.fn() } }));
jest.mock("@/data/server/endpoints/library", () => ({ library: { exercisesByIds: jest.fn() } }));
jest.mock("./training/program-repository", () => ({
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

beforeEach(() => writeLocalDataOwner("mia"));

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

/** The warm-up, held up while it reads the exercises of a first routine. */
async function holdUpWarmUp() {
  jest.mocked(plans.active).mockResolvedValue([plan] as never);
  jest.mocked(programRepository.listRoutines).mockResolvedValue([own] as never);
  let answer = (_exercises: unknown) => {};
  jest
    .mocked(library.exercisesByIds)
    .mockReset()
    .mockReturnValueOnce(
      new Promise((resolve) => {
        answer = resolve;
      }),
    )
    .mockResolvedValue([{ id: "plank", imageUrl: "/media/plank.jpg" }]);
  jest.mocked(cacheMediaUrlsAsync).mockClear();
  const { client, wrapper } = withCache();
  client.setQueryData(queryKeys.me, { id: "mia" });
  const { result } = renderHook(() => usePrefetchPlanMedia(), { wrapper });
  await waitFor(() => expect(library.exercisesByIds).toHaveBeenCalledTimes(1));

  const added = { id: "added", assignedToId: "mia", exercises: [{ id: "t", exerciseId: "plank" }] };
  jest.mocked(programRepository.listRoutines).mockResolvedValue([own, added] as never);
  await act(() => client.invalidateQueries({ queryKey: queryKeys.routinesAll }));
  await waitFor(() => expect(result.current.routinesQuery.data).toHaveLength(2));
  return () => act(async () => answer([{ id: "squat", imageUrl: "/media/squat.jpg" }]));
}

test("a routine that comes while the others are being kept is kept after them", async () => {
  const goOn = await holdUpWarmUp();
  await goOn();
  await waitFor(() =>
    expect(cacheMediaUrlsAsync).toHaveBeenCalledWith([
      "/media/rice.jpg",
      "/media/squat.jpg",
      "/media/plank.jpg",
    ]),
  );
  expect((await getOfflineTrainingRoutines()).map(({ id }) => id)).toEqual(["own", "added"]);
});

test("keeps nothing more once its account has left", async () => {
  const goOn = await holdUpWarmUp();
  writeLocalDataOwner(null);
  await clearPlanOfflineCache();
  await goOn();
  await act(() => new Promise((resolve) => setTimeout(resolve, 20)));
  expect([await getOfflineNutritionPlans(), await getOfflineTrainingRoutines()]).toEqual([[], []]);
  expect(cacheMediaUrlsAsync).not.toHaveBeenCalled();
});
