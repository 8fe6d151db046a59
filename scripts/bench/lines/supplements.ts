import { type Line, milliseconds, settled } from "../line";

const TEXT = "vitamin c, po";

export const supplementSearch: Line = {
  name: "a letter typed in the supplement search",
  unit: "ms",
  limit: 50,
  measure: async ({ openAs }) => {
    const page = await openAs("ben", "/nutrition");
    await settled(page);
    await page.getByRole("button", { name: "Add supplements" }).click();
    await page.getByText("No supplements yet.").click();
    await page.getByText("Creatine monohydrate").waitFor();
    await page.getByPlaceholder("Search supplements").click();
    await page.waitForTimeout(500);
    const app = await milliseconds(async () => {
      await page.keyboard.type(TEXT);
      await page.getByText("Creatine monohydrate").waitFor({ state: "detached" });
      await page.getByText("Vitamin C, powder").waitFor();
    });
    await page.context().close();
    return { app: app / TEXT.length };
  },
};
