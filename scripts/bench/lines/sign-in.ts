import type { Page } from "playwright-core";
import { DEMO_PASSWORD } from "../../../dev-platform/demo/accounts";
import { type Line, milliseconds, type Place } from "../line";

/** From the first page to the form for user name and password. */
export async function openSignInForm(page: Page): Promise<void> {
  await page.getByTestId("sign-in").click();
  await page.getByTestId("sign-in-with-email").click();
}

async function signedInPage({ open }: Place): Promise<Page> {
  const page = await open("app");
  await openSignInForm(page);
  await page.getByTestId("sign-in-name").fill("mia");
  await page.getByTestId("sign-in-password").fill(DEMO_PASSWORD);
  await page.getByTestId("sign-in-submit").click();
  await page.waitForURL("**/day");
  // The cache is persisted a moment later.
  await page.waitForTimeout(1500);
  return page;
}

const homeWithoutAnswer: Line = {
  name: "start of a signed-in client until home shows, while the server doesn't respond",
  unit: "ms",
  limit: 2000,
  measure: async (place) => {
    const page = await signedInPage(place);
    const silence = await place.platform.control.fault({ path: "/*", hold: true });
    const app = await milliseconds(async () => {
      await page.goto(place.platform.origin);
      await page.waitForURL("**/day");
    });
    await place.platform.control.clearFaults(silence);
    await page.context().close();
    return { app };
  },
};

const weightPage: Line = {
  name: "opening the question for the weight, with its 331 rows",
  unit: "ms",
  limit: 300,
  measure: async ({ open }) => {
    const page = await open("app");
    const draft = { answers: { gender: "female" }, pageIndex: 2 };
    await page.evaluate(
      (text) => localStorage.setItem("korvane-onboarding-draft", text),
      JSON.stringify(draft),
    );
    await page.getByText("Get started", { exact: true }).click();
    const next = page.getByText("Continue", { exact: true });
    // A new page ignores taps for a moment.
    await next.click({ trial: true });
    const app = await milliseconds(async () => {
      await next.click();
      await page.getByRole("slider", { name: "What do you weigh?" }).waitFor();
    });
    await page.context().close();
    return { app };
  },
};

export const signInLines: Line[] = [homeWithoutAnswer, weightPage];
