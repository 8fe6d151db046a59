import { act, renderHook, waitFor } from "@testing-library/react-native";
import { library } from "@/data/server/endpoints/library";
import { withCache } from "../../../test/with-cache";
import { useExerciseListOrSearch } from "./exercise-picking";

jest.mock("@/data/server/endpoints/library", () => ({
  library: {
    exercises: jest.fn(async () => ({ data: [{ id: "squat" }] })),
    searchExercises: jest.fn(async ({ q }: { q: string }) => [{ id: `found ${q}` }]),
  },
}));

test("typing searches once, after a pause; without a text the list is back at once", async () => {
  const { wrapper } = withCache();
  const filterParams = { equipment: ["barbell"] };
  const { result, rerender } = renderHook(
    ({ query }: { query: string }) => useExerciseListOrSearch({ query, filterParams }),
    { wrapper, initialProps: { query: "  " } },
  );
  const ids = () => result.current.exercises.map(({ id }) => id);
  await waitFor(() => expect(ids()).toEqual(["squat"]));
  jest.useFakeTimers();
  for (const query of ["b", "be", "bench "]) {
    rerender({ query });
    act(() => jest.advanceTimersByTime(200));
  }
  expect(ids()).toEqual(["squat"]);
  act(() => jest.advanceTimersByTime(100));
  jest.useRealTimers();
  await waitFor(() => expect(ids()).toEqual(["found bench"]));
  expect(jest.mocked(library.searchExercises).mock.calls).toEqual([[{ q: "bench", ...filterParams }]]);
  rerender({ query: "" });
  await waitFor(() => expect(ids()).toEqual(["squat"]));
});
