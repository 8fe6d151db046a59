import { type Line, milliseconds } from "../line";

export const drinkLogging: Line = {
  name: "a tap on “Add” until the day shows the drink",
  unit: "ms",
  limit: 100,
  measure: async ({ openAs, platform }) => {
    const page = await openAs("mia", "/workbench/dialog-host?bare=1");
    await page.getByRole("button", { name: "logCount" }).click();
    // The day has been read: from here on the figure changes by the drink alone.
    await page.waitForLoadState("networkidle");
    const figure = page.getByText(/^\d+%$/);
    const before = await figure.textContent();
    // What shows must not wait for the platform.
    const fault = await platform.control.fault({ path: "/daily-logs", hold: true });
    const add = page.getByRole("button", { name: "Add Water" });
    await add.hover();
    const app = await milliseconds(async () => {
      await page.mouse.down();
      await page.mouse.up();
      await page.waitForFunction(
        (old) =>
          ![...document.querySelectorAll("[role=img] *")].some(({ textContent }) => textContent === old),
        before,
      );
    });
    await platform.control.clearFaults(fault);
    await page.context().close();
    return { app };
  },
};
