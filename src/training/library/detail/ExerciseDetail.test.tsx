import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { library } from "@/data/server/endpoints/library";
import type { Exercise } from "@/domain/training/records";
import { I18nProvider } from "@/i18n/provider";
import { createBackStack } from "@/platform/back-stack";
import { BackKeyContext } from "@/ui/back-key";
import { SheetContext } from "@/ui/sheet/SheetContext";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { withCache } from "../../../../test/with-cache";
import { ExerciseDetail } from "./ExerciseDetail";

jest.mock("@/data/server/endpoints/library", () => ({
  library: {
    exercise: jest.fn(),
    exercises: jest.fn(),
    exerciseHistory: jest.fn(),
    favoriteExercises: jest.fn(),
    addFavoriteExercise: jest.fn(),
  },
}));

const SQUAT: Exercise = { id: "squat", name: "squat", bodyPart: "upper legs" };
const LUNGE: Exercise = { id: "lunge", name: "lunge", bodyPart: "upper legs" };
const server = jest.mocked(library);

beforeEach(() => {
  jest.clearAllMocks();
  server.exercise.mockImplementation(async (id) => ({ id, equipment: "dumbbell" }));
  server.exercises.mockResolvedValue({ data: [SQUAT, LUNGE] });
  server.favoriteExercises.mockResolvedValue([]);
  server.exerciseHistory.mockResolvedValue([]);
});

const OPEN_PAGE = { insideSheet: false, insideScreen: true, isOpen: true };

async function open(props: Partial<Parameters<typeof ExerciseDetail>[0]> = {}) {
  const { wrapper: Cache } = withCache();
  const backKey = createBackStack();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Cache>
      <I18nProvider>
        <ThemeProvider>
          <BackKeyContext value={backKey.listen}>
            <SheetContext value={OPEN_PAGE}>{children}</SheetContext>
          </BackKeyContext>
        </ThemeProvider>
      </I18nProvider>
    </Cache>
  );
  render(<ExerciseDetail opened={SQUAT} onClose={jest.fn()} {...props} />, { wrapper });
  await act(async () => {});
  /** Returns whether the page's content has handled it. */
  const pressBackKey = () => {
    let isHandled = false;
    act(() => {
      isHandled = backKey.press();
    });
    return isHandled;
  };
  return { pressBackKey };
}
const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));
const shown = () => screen.getByRole("header", { name: /^(Squat|Lunge)$/ }).props.children;

test("opens an alternative and goes back; only the first exercise can be added, with the library's data", async () => {
  const onAdd = jest.fn();
  const onClose = jest.fn();
  const { pressBackKey } = await open({ onAdd, onClose });
  fireEvent.press(await screen.findByRole("button", { name: "Lunge" }));
  expect(shown()).toBe("Lunge");
  expect(screen.queryByText("Add exercise")).toBeNull();
  press("Back");
  expect(shown()).toBe("Squat");
  fireEvent.press(screen.getByText("Add exercise"));
  expect(onAdd).toHaveBeenCalledWith({ ...SQUAT, equipment: "dumbbell" });
  fireEvent.press(screen.getByRole("button", { name: "Lunge" }));
  expect(pressBackKey()).toBe(true);
  expect(shown()).toBe("Squat");
  expect(pressBackKey()).toBe(false);
  expect(onClose).not.toHaveBeenCalled();
  press("Back");
  expect(onClose).toHaveBeenCalledTimes(1);
});

test("a favourite is sent once, however fast the button is pressed", async () => {
  let answer = () => {};
  server.addFavoriteExercise.mockReturnValue(new Promise((done) => (answer = () => done({}))));
  await open();
  press("Add to favourites");
  await screen.findByRole("button", { name: "Remove from favourites" });
  press("Remove from favourites");
  press("Favorite");
  server.favoriteExercises.mockResolvedValue([{ exerciseId: "squat", exercise: SQUAT }]);
  await act(async () => answer());
  await screen.findByRole("button", { name: "Remove from favourites" });
  expect(server.addFavoriteExercise.mock.calls).toEqual([["squat"]]);
});

test("a history that can't be loaded isn't shown as empty", async () => {
  server.exerciseHistory.mockRejectedValueOnce(new Error("offline"));
  await open();
  fireEvent.press(screen.getByRole("tab", { name: "Records" }));
  fireEvent.press(await screen.findByText("Try again"));
  await waitFor(() => expect(screen.getByText("No history yet")).toBeTruthy());
});
