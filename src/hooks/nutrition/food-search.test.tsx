import { act, renderHook, waitFor } from "@testing-library/react-native";
import { refreshStarterPack, rememberRecentFood, upsertFoods } from "@/data/device/food-cache";
import { setLocalDataOwner } from "@/data/device/records";
import { LOCAL_MODE, rememberStorageMode, SERVER_MODE } from "@/data/device/storage-mode";
import { library } from "@/data/server/endpoints/library";
import type { Food } from "@/domain/nutrition/records";
import { withCache } from "../../../test/with-cache";
import { useFoodSearch } from "./food-search";

const foods = jest.fn();
jest.mock("@/data/server/endpoints/library", () => ({
  library: {
    foods: jest.fn(),
    food: jest.fn(async () => null),
    foodStarterPack: jest.fn(async () => ({ foods: [] })),
    foodInteraction: jest.fn(async () => null),
  },
}));

const named = (...names: string[]): Food[] => names.map((name) => ({ id: name, name }));
const PAGE = 2;

beforeEach(async () => {
  foods.mockReset();
  jest.mocked(library.foods).mockImplementation((async (query: object) => foods(query)) as never);
  await setLocalDataOwner("mia");
  for (const food of named("Ricotta", "Rice")) await rememberRecentFood(food);
});

async function openSearch() {
  const { wrapper } = withCache();
  const { result } = renderHook(() => useFoodSearch({ searchLimit: PAGE }), { wrapper });
  await waitFor(() => expect(result.current.cacheReady).toBe(true));
  return { search: () => result.current, ids: () => result.current.foods.map(({ id }) => id) };
}

test("the device's foods show at each letter, and only the debounced text is sent", async () => {
  foods.mockResolvedValue({ data: named("Rice, cooked") });
  const { search, ids } = await openSearch();
  act(() => search().setQuery("ri"));
  expect(ids()).toEqual(["Rice", "Ricotta"]);
  act(() => search().setQuery("rice"));
  expect(ids()).toEqual(["Rice"]);
  await waitFor(() => expect(ids()).toEqual(["Rice", "Rice, cooked"]));
  expect(foods.mock.calls.map(([{ q }]) => q)).toEqual(["rice"]);
});

test("a failed page is retried only by `retry`, not by scrolling", async () => {
  foods.mockImplementation(async ({ offset }: { offset: number }) => {
    if (offset > 0) throw new Error("down");
    return { data: named("Oats", "Oat milk"), hasMore: true };
  });
  const { search, ids } = await openSearch();
  act(() => search().setQuery("oat"));
  await waitFor(() => expect(search().hasMore).toBe(true));
  act(() => search().loadMore());
  await waitFor(() => expect(search().failed).toBe(true));
  const asked = foods.mock.calls.length;
  act(() => search().loadMore());
  expect(foods.mock.calls).toHaveLength(asked);

  foods.mockResolvedValue({ data: named("Oat bread") });
  await act(async () => search().retry());
  await waitFor(() => expect(ids()).toEqual(["Oat milk", "Oats", "Oat bread"]));
  expect(foods.mock.lastCall?.[0]).toMatchObject({ q: "oat", offset: 2 });
  expect(search()).toMatchObject({ failed: false, hasMore: false });
});

test("picking a food moves no row until another list is shown", async () => {
  foods.mockResolvedValue([]);
  const { search } = await openSearch();
  const recent = () => search().recentFoods.map(({ id }) => id);
  expect(recent()).toEqual(["Rice", "Ricotta"]);
  await act(() => search().rememberPick({ id: "Tofu", name: "Tofu" }));
  expect(recent()).toEqual(["Rice", "Ricotta"]);
  act(() => search().setQuery("to"));
  expect(recent()).toEqual(["Tofu", "Rice", "Ricotta"]);
});

test("a favourite is found however many other foods fit the text, without the server", async () => {
  const { search, ids } = await openSearch();
  await act(() => search().toggleFavorite({ id: "Dried rice", name: "Dried rice" }));
  act(() => search().setFavoritesOnly(true));
  act(() => search().setQuery("ri"));
  expect(ids()).toEqual(["Dried rice"]);
  expect(search().isFetching).toBe(false);
  act(() => search().commitSearch());
  expect(foods).not.toHaveBeenCalled();
});

test("picked foods are reported to the server, but not in device-only mode", async () => {
  const { search } = await openSearch();
  const heard = jest.mocked(library.foodInteraction);
  for (const mode of [LOCAL_MODE, SERVER_MODE]) {
    rememberStorageMode(mode);
    await act(() => search().rememberPick({ id: mode, name: mode }));
  }
  expect(heard.mock.calls.map(([id]) => id)).not.toContain(LOCAL_MODE);
  expect(heard).toHaveBeenLastCalledWith(SERVER_MODE, { interactionType: "selected" });
});

test("recent foods stay in the results when the server's arrive", async () => {
  foods.mockResolvedValue({ data: named("Cotton candy", "Cottage pie"), hasMore: false });
  const { search, ids } = await openSearch();
  act(() => search().setQuery("cott"));
  expect(ids()).toEqual(["Ricotta"]);
  await waitFor(() => expect(ids()).toEqual(["Ricotta", "Cottage pie", "Cotton candy"]));
});

test("a food deleted from the library is removed from the phone, unless it is a recent one", async () => {
  const approved = (...names: string[]) => named(...names).map((food) => ({ ...food, status: "approved" }));
  await upsertFoods(approved("Kidney beans", "Kidney beans, dried"));
  // It is also in the starter pack.
  await refreshStarterPack(async () => ({ foods: approved("Kidney beans") }));
  for (const food of approved("Kidney pie")) await rememberRecentFood(food);
  jest.mocked(library.food).mockImplementation((async (id: string) => {
    // The library has the dried ones, but its search doesn't find them.
    if (id !== "Kidney beans, dried") throw Object.assign(new Error("Not found"), { status: 404 });
  }) as never);
  foods.mockResolvedValue({ data: [], hasMore: false });
  const { search, ids } = await openSearch();
  act(() => search().setQuery("kidney"));
  expect(ids()).toContain("Kidney beans");
  await waitFor(() => expect([...ids()].sort()).toEqual(["Kidney beans, dried", "Kidney pie"]));
  // The user's own foods aren't requested: in device-only mode that would tell what they eat.
  expect(library.food).not.toHaveBeenCalledWith("Kidney pie");
});
