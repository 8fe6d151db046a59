import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { type ReactNode, useState } from "react";
import type { SetValues } from "@/domain/training/planned-sets";
import type { RoutineExercise } from "@/domain/training/records";
import { I18nProvider } from "@/i18n/provider";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { SetTable } from "./SetTable";

const ROW: RoutineExercise = {
  id: "row",
  setRows: [
    { id: "a", setNumber: 1, weight: 40, reps: "8–12" },
    { id: "b", setNumber: 2, weight: 42.5, reps: 10 },
    { id: "c", setNumber: 3, weight: 42.5, reps: 8 },
  ],
};

const calls: unknown[][] = [];
let refusal: Promise<unknown> | null = null;

/** Updates the row optimistically, like the cache, and rolls back after `refusal`. */
function Table() {
  const [row, setRow] = useState(ROW);
  const update = async (setId: string, change: SetValues) => {
    calls.push([setId, change]);
    setRow({ ...row, setRows: row.setRows?.map((set) => (set.id === setId ? { ...set, ...change } : set)) });
    if (!refusal) return;
    await refusal;
    setRow(row);
  };
  const remove = (setId: string) => {
    calls.push([setId, "deleted"]);
    setRow((now) => ({ ...now, setRows: now.setRows?.filter(({ id }) => id !== setId) }));
  };
  return <SetTable routineExercise={row} onUpdateSet={update} onAddSet={jest.fn()} onDeleteSet={remove} />;
}

const wrapper = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>{children}</ThemeProvider>
  </I18nProvider>
);
const show = () => render(<Table />, { wrapper });
const cell = (label: string) => screen.getByLabelText(label);
const type = (label: string, text: string) => fireEvent.changeText(cell(label), text);
const leave = (label: string) => act(async () => void fireEvent(cell(label), "blur"));

beforeEach(() => {
  calls.length = 0;
  refusal = null;
});

const UNREADABLE = ["1.2.5", "8-1"];

test.each([
  ["Weight 1", "12,5", { weight: 12.5 }, "12.5"],
  ["Weight 1", "١٢٫٥", { weight: 12.5 }, "12.5"],
  ["Weight 1", "", { weight: null }, ""],
  ["Weight 1", "40.0", null, "40"],
  ["Weight 1", "1.2.5", null, "1.2.5"],
  ["Reps 2", "8,7", { reps: 8 }, "8"],
  ["Reps 1", "8-1", null, "8-1"],
  ["Reps 1", "8–12", null, "8–12"],
])("%s, typed as “%s”, sends %j", async (label, text, change, shown) => {
  show();
  type(label, text);
  await leave(label);
  expect(calls).toEqual(change ? [[label.endsWith("1") ? "a" : "b", change]] : []);
  expect(cell(label).props.value).toBe(shown);
  expect(cell(label).props["aria-invalid"]).toBe(UNREADABLE.includes(text));
});

test("a cell that is focused but not changed sends nothing", async () => {
  show();
  fireEvent(cell("Reps 1"), "focus");
  await leave("Reps 1");
  expect(calls).toEqual([]);
});

test("a refused weight is rolled back", async () => {
  let refuse = () => {};
  refusal = new Promise<void>((resolve) => {
    refuse = resolve;
  });
  show();
  type("Weight 1", "50");
  await leave("Weight 1");
  expect(cell("Weight 1").props.value).toBe("50");
  await act(async () => refuse());
  await waitFor(() => expect(cell("Weight 1").props.value).toBe("40"));
});

test("typed text is saved for its own set if another set is deleted before the cell loses the focus", async () => {
  show();
  type("Weight 2", "60");
  await act(async () => void fireEvent.press(cell("Delete set 1")));
  expect(calls).toEqual([
    ["b", { weight: 60 }],
    ["a", "deleted"],
  ]);
  expect([1, 2].map((place) => cell(`Weight ${place}`).props.value)).toEqual(["60", "42.5"]);
});

test.each([
  ["is dropped with its set, even if another cell was edited since", 1, ["Delete set 1"], ["10", "8"]],
  [
    "is dropped with its set, even if another set was deleted before",
    1,
    ["Delete set 3", "Delete set 1"],
    ["10"],
  ],
  ["stays with its set when that moves up", 2, ["Delete set 1"], ["8-10", "8"]],
])("unreadable text %s", async (_, place, taps, reps) => {
  show();
  type(`Reps ${place}`, "8-10");
  await leave(`Reps ${place}`);
  type(`Weight ${place}`, "50");
  await leave(`Weight ${place}`);
  for (const tap of taps) await act(async () => void fireEvent.press(cell(tap)));
  expect(screen.getAllByLabelText(/^Reps/).map(({ props }) => props.value)).toEqual(reps);
});

test("text that is being typed survives a change of its set's id", async () => {
  const tableOf = (id: string) => {
    const setRows = ROW.setRows?.map((set) => (set.id === "c" ? { ...set, id } : set));
    const update = async (...call: unknown[]) => void calls.push(call);
    return (
      <SetTable
        routineExercise={{ ...ROW, setRows }}
        onUpdateSet={update}
        onAddSet={jest.fn()}
        onDeleteSet={jest.fn()}
      />
    );
  };
  render(tableOf("temp"), { wrapper });
  type("Reps 3", "12");
  screen.rerender(tableOf("named"));
  expect([cell("Reps 3").props.value, calls]).toEqual(["12", []]);
});

test("typed text is saved when the table unmounts", async () => {
  show();
  type("Weight 3", "45");
  await act(async () => screen.unmount());
  expect(calls).toEqual([["c", { weight: 45 }]]);
});
