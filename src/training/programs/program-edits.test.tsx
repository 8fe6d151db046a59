import { act, renderHook } from "@testing-library/react-native";
import type { ReactNode } from "react";
import type { Program } from "@/domain/training/records";
import { programRepository } from "@/hooks/training/program-repository";
import { I18nProvider } from "@/i18n/provider";
import { withCache } from "../../../test/with-cache";
import { useDayOrder } from "./use-day-order";
import { useProgramTitle } from "./use-program-title";

const PLAN: Program = { id: "plan", title: "Strong" };
const DAYS = [{ id: "a" }, { id: "b" }, { id: "c" }];
const update = jest.spyOn(programRepository, "updateProgram");
const reorder = jest.spyOn(programRepository, "reorderProgramRoutines");
const titles = () => update.mock.calls.map(([id, { title }]) => [id, title]);
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  jest.useFakeTimers();
  update.mockReset().mockResolvedValue(null);
  reorder.mockReset().mockResolvedValue(null);
});
afterEach(() => {
  jest.useRealTimers();
});

function wrapper({ children }: { children: ReactNode }) {
  const { wrapper: Cache } = cache;
  return (
    <I18nProvider>
      <Cache>{children}</Cache>
    </I18nProvider>
  );
}
const cache = withCache();

test("a title is saved after a pause or on unmount, and never empty", async () => {
  const { result, rerender, unmount } = renderHook(
    ({ program }: { program: Program | null }) => useProgramTitle("plan", program),
    { wrapper, initialProps: { program: null as Program | null } },
  );
  rerender({ program: PLAN });
  expect(result.current.text).toBe("Strong");
  for (const text of ["L", "Legs ", " "]) act(() => result.current.change(text));
  rerender({ program: { ...PLAN, title: "From another phone" } });
  expect(result.current.text).toBe(" ");
  await pass(500);
  expect(titles()).toEqual([]);
  await pass(200);
  expect(titles()).toEqual([["plan", "Legs"]]);

  act(() => result.current.change("Arms"));
  unmount();
  await pass(0);
  expect(titles().slice(1)).toEqual([["plan", "Arms"]]);
  await pass(1000);
  expect(titles()).toHaveLength(2);
});

test("the title of a deleted program isn't saved any more", async () => {
  const { result, unmount } = renderHook(() => useProgramTitle("plan", PLAN), { wrapper });
  act(() => result.current.change("Arms"));
  act(() => result.current.drop());
  unmount();
  await pass(1000);
  expect(titles()).toEqual([]);
});

test("quick moves of a day are sent in sequence, and a refused one restores the server's order", async () => {
  reorder.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 1000, null)));
  const { result } = renderHook(() => useDayOrder("plan", DAYS), { wrapper });
  const shown = () => result.current.days.map(({ id }) => id).join("");
  const sent = () => reorder.mock.calls.map(([, ids]) => ids.join(""));
  act(() => result.current.move("a", -1));
  act(() => result.current.move("a", 1));
  act(() => result.current.move("a", 1));
  expect(shown()).toBe("bca");
  await pass(500);
  expect(sent()).toEqual(["bac"]);
  await pass(2000);
  expect(sent()).toEqual(["bac", "bca"]);

  reorder.mockRejectedValue(new Error("down"));
  act(() => result.current.move("b", 1));
  expect(shown()).toBe("cba");
  await pass(100);
  expect(shown()).toBe("abc");
});
