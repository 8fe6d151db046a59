import { render } from "@testing-library/react-native";
import type { ReactElement } from "react";
import { I18nProvider } from "@/i18n/provider";
import { ExercisePickerPage } from "../library/ExercisePickerPage";
import { ExercisePickerSheet } from "../own-workouts/ExercisePickerSheet";
import { AddExerciseSheet } from "./AddExerciseSheet";

jest.mock("../library/ExercisePickerPage", () => ({ ExercisePickerPage: jest.fn(() => null) }));

const PICKED = [{ id: "squat" }, { id: "lunge" }, { id: "press" }];

/** The props that a sheet passes to the library's page. */
function pageOf(sheet: ReactElement) {
  render(sheet, { wrapper: I18nProvider });
  const page = jest.mocked(ExercisePickerPage).mock.lastCall?.[0];
  if (!page) throw new Error("The page isn't shown");
  return page;
}

test("exercises are added together, and one replaces another", () => {
  const onConfirm = jest.fn();
  const sheet = { open: true, onClose: jest.fn(), onConfirm };
  const adding = pageOf(<AddExerciseSheet {...sheet} />);
  expect(adding).toMatchObject({ title: "Add exercises", isSingle: false });
  adding.onSave(PICKED);
  const replacing = pageOf(<AddExerciseSheet {...sheet} mode="replace" />);
  expect(replacing).toMatchObject({ title: "Change exercise", isSingle: true });
  replacing.onSave(PICKED.slice(1));
  expect(onConfirm.mock.calls).toEqual([[PICKED], [PICKED[1]]]);
  expect(pageOf(<AddExerciseSheet {...sheet} mode="replace" title="Push day" />).title).toBe("Push day");
});

test("the picker of a workout returns one exercise, or many, and closes after the pick", () => {
  const [onClose, onPick, onPickMany] = [jest.fn(), jest.fn(), jest.fn()];
  const one = pageOf(<ExercisePickerSheet open onClose={onClose} onPick={onPick} defaultBodyPart="Legs " />);
  expect(one).toMatchObject({
    title: "Library",
    isSingle: true,
    initialBodyParts: ["upper legs", "lower legs"],
  });
  one.onSave([]);
  expect(onClose).not.toHaveBeenCalled();
  one.onSave(PICKED);
  expect(onPick.mock.calls).toEqual([[PICKED[0]]]);
  expect(onClose).toHaveBeenCalledTimes(1);

  const many = pageOf(<ExercisePickerSheet open onClose={onClose} onPick={onPick} onPickMany={onPickMany} />);
  expect(many.isSingle).toBe(false);
  many.onSave(PICKED);
  expect(onPickMany.mock.calls).toEqual([[PICKED]]);
  expect(onPick).toHaveBeenCalledTimes(1);
});
