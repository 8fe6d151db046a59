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
import type { Listed } from "@/domain/records";
import type { Exercise } from "@/domain/training/records";
import { withCache } from "../../test/with-cache";
import { usePrefetchPlanMedia } from "./prefetch-plan-media";
import { programRepository } from "./training/program-repository";
import { useRoutines } from "./training/routines";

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
    getProgram: jest.fn(async (id) => ({ id })),
  },
}));

const rice = { id: "rice", imageUrl: " /media/rice.jpg " };
const plan = {
  id: "p",
  status: "active",
  meals: [{ id: "m", foods: [{ id: "f", food: rice }, { id: "g" }] }],
};
const own = { id: "own", assignedToId: "mia", exercises: [{ id: "r", exerciseId: "squat" }, { id: "s" }] };

const { now } = Date;
beforeEach(() => writeLocalDataOwner("mia"));
afterEach(() => {
  Date.now = now;
});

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
  client.setQueryDefaults(queryKeys.me, { staleTime: Number.POSITIVE_INFINITY });
  client.setQueryData(queryKeys.me, { id: "mia" });

  renderHook(() => usePrefetchPlanMedia(), { wrapper });
  await waitFor(() =>
    expect(cacheMediaUrlsAsync).toHaveBeenCalledWith(["/media/rice.jpg", "/media/squat.jpg"]),
  );
  expect(await getOfflineNutritionPlans()).toEqual([plan]);
  expect((await getOfflineTrainingRoutines()).map(({ id }) => id)).toEqual(["own"]);
  expect(library.exercisesByIds).toHaveBeenCalledWith(["squat"]);
});

test("reads nothing again because it was edited: only a day later", async () => {
  const programs = [{ id: "strong" }];
  jest.mocked(programRepository.listPrograms).mockResolvedValue(programs);
  const reads = [plans.active, programRepository.listRoutines, programRepository.listPrograms];
  const all = [...reads, programRepository.getProgram].map((read) => jest.mocked(read).mockClear());
  const { client, wrapper } = withCache();
  client.setQueryDefaults(queryKeys.me, { staleTime: Number.POSITIVE_INFINITY });
  client.setQueryData(queryKeys.me, { id: "mia" });
  const start = () => renderHook(() => usePrefetchPlanMedia(), { wrapper });
  const { unmount } = start();
  const counts = () => all.map(({ mock }) => mock.calls.length);
  await waitFor(() => expect(counts()).toEqual([1, 1, 1, 1]));

  for (const edited of ["plans", "routines", "programs"])
    await act(() => client.invalidateQueries({ queryKey: [edited] }));
  unmount();
  const next = start();
  await act(async () => undefined);
  next.unmount();
  expect(counts()).toEqual([1, 1, 1, 1]);
  jest.spyOn(Date, "now").mockReturnValue(Date.now() + 25 * 3_600_000);
  start();
  await waitFor(() => expect(counts()).toEqual([2, 2, 2, 2]));
});

/** A prefetch that hangs while it fetches the exercises of a first routine. */
async function holdUpWarmUp() {
  jest.mocked(plans.active).mockResolvedValue([plan] as never);
  jest.mocked(programRepository.listRoutines).mockResolvedValue([own] as never);
  let answer = (_exercises: Listed<Exercise>) => {};
  jest
    .mocked(library.exercisesByIds)
    .mockReset()
    .mockReturnValueOnce(
      new Promise((resolve) => {
        answer = resolve;
      }),
    )
    .mockResolvedValue({ data: [{ id: "plank", imageUrl: "/media/plank.jpg" }] });
  jest.mocked(cacheMediaUrlsAsync).mockClear();
  const { client, wrapper } = withCache();
  client.setQueryDefaults(queryKeys.me, { staleTime: Number.POSITIVE_INFINITY });
  client.setQueryData(queryKeys.me, { id: "mia" });
  const showRoutines = () => {
    usePrefetchPlanMedia();
    return useRoutines({ limit: 40 });
  };
  const { result } = renderHook(showRoutines, { wrapper });
  await waitFor(() => expect(library.exercisesByIds).toHaveBeenCalledTimes(1));

  const added = { id: "added", assignedToId: "mia", exercises: [{ id: "t", exerciseId: "plank" }] };
  jest.mocked(programRepository.listRoutines).mockResolvedValue([own, added] as never);
  await act(() => client.invalidateQueries({ queryKey: queryKeys.routinesAll }));
  await waitFor(() => expect(result.current.data).toHaveLength(2));
  return () => act(async () => answer({ data: [{ id: "squat", imageUrl: "/media/squat.jpg" }] }));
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
