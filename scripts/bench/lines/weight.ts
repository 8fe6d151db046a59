import { type Line, milliseconds } from "../line";

export const weightOpening: Line = {
  name: "opening the weight dialog until its ruler shows the last weight",
  unit: "ms",
  limit: 300,
  measure: async ({ openAs }) => {
    const page = await openAs("mia", "/workbench/dialog-host?bare=1");
    const opener = page.getByRole("button", { name: "weight", exact: true });
    // The first opening fetches the weight, which in the app the day's tile has done before.
    await opener.click();
    await page.getByText(/^New BMI/).waitFor();
    await page.waitForLoadState("networkidle");
    await page.getByRole("button", { name: "Close" }).click();
    await page.getByRole("slider", { name: "Weight (kg)" }).waitFor({ state: "detached" });
    await opener.hover();
    const app = await milliseconds(async () => {
      await page.mouse.down();
      await page.mouse.up();
      await page.waitForFunction(() => {
        const list = document.querySelector("[data-testid=ruler]");
        return list !== null && list.scrollLeft > 0 && getComputedStyle(list).opacity === "1";
      });
    });
    await page.context().close();
    return { app };
  },
};
