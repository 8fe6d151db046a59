import { act, fireEvent, render, screen } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { library } from "@/data/server/endpoints/library";
import { InApp } from "../../../../test/InApp";
import { withCache } from "../../../../test/with-cache";
import { ExercisePicker } from "./ExercisePicker";

jest.mock("@/data/server/endpoints/library", () => ({
  library: { exercises: jest.fn(), recentExercises: jest.fn(), favoriteExercises: jest.fn() },
}));
jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));

test("a choice that is being saved can't be changed, but another one can be made while an earlier is saved", async () => {
  jest.mocked(library.recentExercises).mockResolvedValue([]);
  jest.mocked(library.favoriteExercises).mockResolvedValue({ data: [] });
  const found = ["Squat", "Lunge"].map((name) => ({ id: name, name }));
  jest.mocked(library.exercises).mockResolvedValue({ data: found, total: 2 });
  const { wrapper: Cache } = withCache();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <InApp>
      <Cache>{children}</Cache>
    </InApp>
  );
  const picker = (busy: boolean) => (
    <ExercisePicker open busy={busy} onCancel={jest.fn()} onSave={jest.fn()} />
  );
  const { rerender } = render(picker(true), { wrapper });
  const nativeEvent = { layout: { x: 0, y: 0, width: 380, height: 600 } };
  act(() => {
    for (const { props } of screen.root.findAll(
      ({ type, props }) => String(type) === "View" && props.onLayout,
    ))
      props.onLayout({ nativeEvent });
  });
  const tap = async (name: string) => fireEvent.press(await screen.findByRole("checkbox", { name }));
  const chosen = () =>
    screen.getAllByRole("checkbox", { checked: true }).map((row) => row.props.accessibilityLabel);
  await tap("Squat");
  expect(chosen()).toEqual(["Squat"]);
  rerender(picker(false));
  fireEvent.press(screen.getByRole("button", { name: "Add 1 exercise" }));
  rerender(picker(true));
  await tap("Lunge");
  await tap("Squat");
  expect(chosen()).toEqual(["Squat"]);
});
