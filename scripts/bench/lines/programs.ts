import type { Page } from "playwright-core";
import type { StoredRoutine, StoredRow } from "../../../dev-platform/training";
import { type Line, milliseconds, type Place } from "../line";

const PAGE = "/workbench/training-plans?bare=1";
const ROWS = 12;
const DIGITS = "1234567890";

/** Changes one of mia's workouts on the platform. */
async function change(
  { platform: { control } }: Place,
  id: string,
  fields: (routine: StoredRoutine) => Partial<StoredRoutine>,
): Promise<void> {
  const routines = (await control.records("routines")) as StoredRoutine[];
  const routine = routines.find((one) => one.id === id);
  if (routine) await control.putRecord({ table: "routines", row: { ...routine, ...fields(routine) } });
}

const repeated = (rows: readonly StoredRow[], count: number, dayOfWeek: number | null): StoredRow[] =>
  Array.from({ length: count }, (_, order) => ({
    ...(rows[order % rows.length] as StoredRow),
    id: `bench-${dayOfWeek}-${order}`,
    order,
    dayOfWeek,
  }));

/** From the press on a day until its rows stand there. A string, since it runs in the page. */
const UNTIL_ROWS = `new Promise((resolve) => {
  const since = performance.now();
  const look = () => {
    const names = document.querySelectorAll('[aria-label="Dumbbell Romanian deadlift"]');
    if (names.length > 0 && document.body.innerText.includes("${ROWS} exercises"))
      requestAnimationFrame(() => resolve(performance.now() - since));
    else requestAnimationFrame(look);
  };
  [...document.querySelectorAll("[role=tab]")].find((tab) => tab.ariaLabel === "Day 2" || tab.textContent === "Day 2").click();
  look();
})`;

const openDay = (page: Page, name: string) => page.getByRole("tab", { name, exact: true }).click();

const dayTab: Line = {
  name: "another day of a program until its twelve exercises show",
  unit: "ms",
  limit: 150,
  measure: async (place) => {
    await change(place, "program-mia-day-2", ({ exercises }) => ({
      exercises: repeated(exercises, ROWS, null),
    }));
    const page = await place.openAs("mia", PAGE);
    await page.getByText("open plan", { exact: true }).click();
    await openDay(page, "Day 2");
    await page.getByText(`${ROWS} exercises`).waitFor();
    await openDay(page, "Day 1");
    await page.getByText("Dumbbell goblet squat").waitFor();
    await page.waitForTimeout(1000);
    const app = await page.evaluate<number>(UNTIL_ROWS);
    await page.context().close();
    return { app };
  },
};

/** Types into the field that has the focus, until all digits stand there. */
async function perDigit(page: Page): Promise<number> {
  const time = await milliseconds(async () => {
    await page.keyboard.type(DIGITS);
    await page.waitForFunction(
      (text) => document.activeElement instanceof HTMLInputElement && document.activeElement.value === text,
      DIGITS,
    );
  });
  return time / DIGITS.length;
}

const setTyping: Line = {
  name: "a digit typed into a set of a workout with seven full days",
  unit: "ms",
  limit: 50,
  measure: async (place) => {
    await change(place, "week-user-mia", ({ exercises }) => ({
      daysPerWeek: 7,
      exercises: Array.from({ length: 7 }, (_, day) => repeated(exercises.slice(0, 5), 8, day)).flat(),
    }));
    const page = await place.openAs("mia", PAGE);
    await page.getByText("open workouts", { exact: true }).click();
    await page.getByText("Week on the road").waitFor();
    await page.getByRole("button", { name: "Edit", exact: true }).last().click();
    await page.getByLabel("Kg", { exact: true }).first().fill("");
    await page.waitForTimeout(1000);
    const app = await perDigit(page);
    await page.context().close();
    return { app };
  },
};

const SETS = 5;

const coachTyping = (label: string): Line => ({
  name: `a digit typed into "${label}" of a client's workout of twelve expanded exercises with five sets`,
  unit: "ms",
  limit: 50,
  measure: async (place) => {
    await change(place, "workout-road", ({ exercises }) => ({
      name: "Hotel gym",
      exercises: repeated(exercises, ROWS, null).map((row) => ({
        ...row,
        supersetGroupId: null,
        setRows: Array.from({ length: SETS }, (_, index) => ({
          id: `${row.id}-${index}`,
          setNumber: index + 1,
          weight: 20,
          reps: 10,
          rir: null,
        })),
      })),
    }));
    const page = await place.openAs("sara", "/coach/clients?client=client-luis&tab=training");
    await page.getByText("Hotel gym").click();
    await page.getByText("Last time:").first().waitFor();
    await page.getByRole("button", { name: "More", exact: true }).first().click();
    await page.getByText("Expand all").click();
    await page
      .getByLabel("Weight 5")
      .nth(ROWS - 1)
      .waitFor();
    await page.waitForTimeout(1000);
    await page.getByLabel(label).first().fill("");
    const app = await perDigit(page);
    await page.context().close();
    return { app };
  },
});

export const programLines: Line[] = [dayTab, setTyping, coachTyping("Weight 3"), coachTyping("Routine name")];
