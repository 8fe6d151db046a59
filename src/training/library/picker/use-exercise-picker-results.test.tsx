import { act, renderHook, waitFor } from "@testing-library/react-native";
import { library } from "@/data/server/endpoints/library";
import { queryKeys } from "@/data/server/query-keys";
import { EMPTY_EXERCISE_FILTERS, type ExerciseFilters } from "@/domain/training/exercise-filters";
import type { FavoriteExercise } from "@/domain/training/records";
import { I18nProvider } from "@/i18n/provider";
import { withCache } from "../../../../test/with-cache";
import { useExercisePickerResults } from "./use-exercise-picker-results";

jest.mock("@/data/server/endpoints/library", () => ({
  library: { exercises: jest.fn(), recentExercises: jest.fn(), favoriteExercises: jest.fn() },
}));

const pages = jest.mocked(library.exercises);
const needsBar = (page: number) =>
  Array.from({ length: 50 }, (_, index) => ({
    id: `${page}-${index}`,
    name: "Pull-up",
    equipment: "body weight",
  }));

const PUSH_UP = { id: "push-up", name: "Push-up", equipment: "body weight" };

function picker(filters: ExerciseFilters, initialWidth = 380) {
  const { client, wrapper: Cache } = withCache();
  const rendered = renderHook(
    ({ width }: { width: number }) =>
      useExercisePickerResults({
        open: true,
        text: "",
        filters,
        viewMode: "list",
        width,
        height: 600,
      }),
    {
      initialProps: { width: initialWidth },
      wrapper: ({ children }) => (
        <I18nProvider>
          <Cache>{children}</Cache>
        </I18nProvider>
      ),
    },
  );
  return { client, ...rendered };
}

const AT_HOME = { ...EMPTY_EXERCISE_FILTERS, place: "home" as const };
const pickerAtHome = () => picker(AT_HOME);

beforeEach(() => {
  jest.mocked(library.recentExercises).mockResolvedValue([]);
  jest.mocked(library.favoriteExercises).mockResolvedValue({ data: [] });
  pages.mockReset();
});

test("fetches further pages until one has an exercise that can be done at home", async () => {
  pages.mockImplementation(async (params) => {
    const { page } = params as { page: number };
    const push = Array.from({ length: 20 }, (_, index) => ({
      id: `push-${index}`,
      name: "Push-up",
      equipment: "body weight",
    }));
    return { data: page < 4 ? needsBar(page) : push, total: 900 };
  });
  const { result } = pickerAtHome();
  await waitFor(() => expect(result.current.items).toHaveLength(20));
  expect(pages).toHaveBeenCalledTimes(4);
});

test("an empty page is the last one, whatever the total says", async () => {
  pages.mockImplementation(async (params) => {
    const { page } = params as { page: number };
    return { data: page < 3 ? needsBar(page) : [], total: 900 };
  });
  const { result } = pickerAtHome();
  expect(result.current.isLoadingFirst).toBe(true);
  await waitFor(() => expect(result.current.isLoadingFirst).toBe(false));
  expect(pages).toHaveBeenCalledTimes(3);
  expect(result.current).toMatchObject({ items: [], failed: false, isLoadingMore: false });
});

test.each([
  [
    "a match",
    async () => ({ data: [PUSH_UP], total: 1 }),
    { items: [{ key: "results-push-up" }], failed: false },
  ],
  ["nothing", async () => ({ data: [], total: 0 }), { items: [], failed: false }],
  ["a failure", () => Promise.reject(new Error("down")), { items: [], failed: true }],
])("%s that arrives before the list has a width is shown once it has one", async (_, answer, shown) => {
  pages.mockImplementation(answer);
  const { result, rerender } = picker(AT_HOME, 0);
  await waitFor(() => expect(result.current.isCounting).toBe(false));
  expect(result.current.isLoadingFirst).toBe(true);
  rerender({ width: 380 });
  expect(result.current).toMatchObject({ ...shown, isLoadingFirst: false });
});

test("a failed page is only retried by the user", async () => {
  pages.mockImplementation(async (params) => {
    const { page } = params as { page: number };
    if (page === 2) throw new Error("down");
    return { data: needsBar(page), total: 900 };
  });
  const { result } = pickerAtHome();
  await waitFor(() => expect(result.current.failed).toBe(true));
  act(() => result.current.wantMore());
  expect(pages).toHaveBeenCalledTimes(2);
  pages.mockImplementation(async () => ({ data: [], total: 900 }));
  act(() => void result.current.retry());
  await waitFor(() => expect(result.current.failed).toBe(false));
  expect(pages).toHaveBeenCalledTimes(3);
});

test("the library's rows wait for the favourites, which would shift them", async () => {
  // So that `BLOCKS_TIMEOUT_MS` doesn't end on a busy machine.
  jest.useFakeTimers();
  pages.mockResolvedValue({ data: [{ id: "squat", name: "Squat" }], total: 1 });
  let answer = (_: { data: FavoriteExercise[] }) => {};
  jest.mocked(library.favoriteExercises).mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const { result } = picker(EMPTY_EXERCISE_FILTERS);
  await waitFor(() => expect(result.current.resultCount).toBe(1));
  expect(result.current).toMatchObject({ items: [], isLoadingFirst: true });
  act(() => answer({ data: [{ exerciseId: "plank", exercise: { id: "plank", name: "Plank" } }] }));
  await waitFor(() =>
    expect(result.current.items.map(({ key }) => key)).toEqual([
      "header-favorites",
      "favorites-plank",
      "header-all",
      "all-squat",
    ]),
  );
  jest.useRealTimers();
});

test("a new favourite moves no row", async () => {
  pages.mockResolvedValue({ data: [{ id: "squat", name: "Squat" }], total: 1 });
  const { client, result } = picker(EMPTY_EXERCISE_FILTERS);
  await waitFor(() => expect(result.current.items).toHaveLength(2));
  const before = result.current.items;
  const squat = { exerciseId: "squat", exercise: { id: "squat", name: "Squat" } };
  act(() => void client.setQueryData(queryKeys.favoriteExercises, { data: [squat] }));
  await waitFor(() => expect([...result.current.favoriteIds]).toEqual(["squat"]));
  expect(result.current.items).toEqual(before);
});
