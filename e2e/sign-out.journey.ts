import { readDrinksFromNotes } from "@/domain/day/drinks";
import type { StoredDay } from "../dev-platform/days";
import { journey, type Visit } from "./app";
import { MOVABLE_CLOCK } from "./movable-clock";
import { press, saysOnTop } from "./on-page";
import { until } from "./until";

/** How many apples and drinks of hers the server has, where every other phone reads them. */
async function onServer({ platform }: Visit): Promise<[apples: number, drinks: number]> {
  const days = (await platform.control.records("days")) as StoredDay[];
  const own = days.filter(({ userId }) => userId === "user-mia");
  const foods = own.flatMap(({ mealLogs }) => mealLogs.flatMap(({ foods }) => foods ?? []));
  const drinks = own.flatMap(({ lifestyleMetrics }) => readDrinksFromNotes(lifestyleMetrics?.notes));
  return [foods.filter(({ foodId }) => foodId === "food-apple").length, drinks.length];
}

/** Logs an apple and a glass of water on a line that has just changed, and signs out at once. */
async function logAndLeave({ page, openAs }: Visit, changeLine: () => Promise<unknown>): Promise<void> {
  await openAs("mia", "/day");
  await press(page, "Log");
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await page.getByPlaceholder("Search foods, brands…").fill("apple");
  const apple = page.getByRole("button", { name: /^Add Apple, 94/ });
  await apple.waitFor();
  await changeLine();
  await apple.click();
  await press(page, "Close");
  await press(page, "Add 250 ml of water");
  await page
    .getByRole("button", { name: /^Profile & settings/ })
    .last()
    .click();
  await page.getByRole("menuitem", { name: "Profile & settings" }).click();
  await press(page, "Log out");
}

const bothCome = async (visit: Visit, [apples, drinks]: [number, number]) =>
  until(
    async () => `${await onServer(visit)}` === `${[apples + 1, drinks + 1]}`,
    "They haven't arrived once",
  );

journey(
  "what was logged right before signing out is on the other phone, also on a slow line",
  async (visit) => {
    const { page, platform } = visit;
    const before = await onServer(visit);
    await logAndLeave(visit, () => platform.control.fault({ path: "/*", delay: 1000 }));
    await page.getByTestId("sign-in").waitFor();
    await bothCome(visit, before);
  },
);

journey(
  "who signs out while the server is dead reads what stays on the phone, and it arrives later",
  async (visit) => {
    const { page, signIn } = visit;
    await page.addInitScript(MOVABLE_CLOCK);
    const before = await onServer(visit);
    const toServer = "**/api/**";
    await logAndLeave(visit, () => page.route(toServer, () => undefined));
    await saysOnTop(page, /^2 entries haven't arrived yet/);
    await press(page, "Cancel");
    await press(page, "Log out");
    await saysOnTop(page, /^2 entries haven't arrived yet/);
    await press(page, "Log out");
    await page.getByTestId("sign-in").waitFor();
    await page.unroute(toServer);
    // A request without an answer might still arrive for a minute.
    await page.evaluate("sleepFor(70_000)");
    await signIn("mia");
    await page.waitForURL("**/day");
    await bothCome(visit, before);
  },
);
