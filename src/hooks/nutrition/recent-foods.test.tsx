import { act, renderHook, waitFor } from "@testing-library/react-native";
import { clearUserFoodCacheMeta, getRecentFoods, rememberRecentFood } from "@/data/device/food-cache";
import { queryKeys } from "@/data/server/query-keys";
import type { DailyLog } from "@/domain/day/records";
import { withQueue } from "../../../test/with-queue";
import { useFoodSearch } from "./food-search";
import { useFirstRecentFoods } from "./recent-foods";

const mockHistory = jest.fn();
jest.mock("@/data/server/endpoints/daily-logs", () => ({ dailyLogs: { history: () => mockHistory() } }));
jest.mock("@/data/server/endpoints/library", () => ({
  library: {
    foods: async () => [],
    foodStarterPack: async () => ({ foods: [] }),
    foodInteraction: async () => null,
  },
}));

const phone = withQueue();
const ate = (...names: string[]): DailyLog[] => [
  {
    mealLogs: names.map((name) => ({ foods: [{ foodId: name, food: { id: name, name, calories: 90 } }] })),
  },
];

let answer = (_: DailyLog[]) => {};
beforeEach(async () => {
  await clearUserFoodCacheMeta();
  phone.client.setQueryDefaults(queryKeys.me, { staleTime: Number.POSITIVE_INFINITY });
  phone.client.setQueryData(queryKeys.me, { id: phone.owner });
  mockHistory.mockReset().mockReturnValue(new Promise((come) => (answer = come)));
});

async function openSearch() {
  const shown: number[] = [];
  const view = renderHook(() => {
    const search = useFoodSearch();
    const isComing = useFirstRecentFoods(search);
    if (search.cacheReady && !isComing) shown.push(search.recentFoods.length);
    return { search, isComing };
  }, phone);
  await waitFor(() => expect(view.result.current.search.cacheReady).toBe(true));
  return {
    isComing: () => view.result.current.isComing,
    listed: () => view.result.current.search.recentFoods.map(({ id }) => id),
    /** The number of recent foods at each render of the list. */
    shown,
    close: view.unmount,
  };
}
const keptHere = async () => (await getRecentFoods()).map(({ id }) => id);

test("on a new phone the empty list waits for the foods logged elsewhere", async () => {
  const { isComing, listed, shown } = await openSearch();
  expect(isComing()).toBe(true);
  await act(async () => answer(ate("Rice", "Tofu")));
  await waitFor(() => expect(listed()).toEqual(["Tofu", "Rice"]));
  expect(isComing()).toBe(false);
  expect(shown).not.toContain(0);
});

test("recent foods of this phone show at once; fetched ones join them the next time", async () => {
  await rememberRecentFood({ id: "Banana", name: "Banana" });
  const first = await openSearch();
  expect([first.isComing(), first.listed()]).toEqual([false, ["Banana"]]);
  await act(async () => answer(ate("Rice")));
  await waitFor(async () => expect(await keptHere()).toEqual(["Banana", "Rice"]));
  expect(first.listed()).toEqual(["Banana"]);
  first.close();
  expect((await openSearch()).listed()).toEqual(["Banana", "Rice"]);
});

test("foods fetched by an earlier opening move no row, either", async () => {
  const first = await openSearch();
  first.close();
  await act(async () => answer(ate("Rice")));
  await rememberRecentFood({ id: "Banana", name: "Banana" });
  const second = await openSearch();
  await waitFor(async () => expect(await keptHere()).toEqual(["Banana", "Rice"]));
  // By the end of this, a reread of the list would be done.
  await act(async () => void (await keptHere()));
  expect(second.listed()).toEqual(["Banana"]);
});

test("the first food ever logged moves no row", async () => {
  mockHistory.mockResolvedValue([]);
  const { isComing, listed } = await openSearch();
  await waitFor(() => expect(isComing()).toBe(false));
  mockHistory.mockResolvedValue(ate("Rice"));
  await act(() => phone.client.invalidateQueries({ queryKey: ["daily-logs"] }));
  await waitFor(async () => expect(await keptHere()).toEqual(["Rice"]));
  expect(listed()).toEqual([]);
});

test("an empty response ends the waiting, too", async () => {
  mockHistory.mockResolvedValue(null);
  const { isComing } = await openSearch();
  await waitFor(() => expect(isComing()).toBe(false));
});

test("after a failed fetch the list doesn't wait again", async () => {
  mockHistory.mockRejectedValueOnce(new Error("down"));
  const first = await openSearch();
  await waitFor(() => expect(first.isComing()).toBe(false));
  first.close();
  expect((await openSearch()).isComing()).toBe(false);
});
