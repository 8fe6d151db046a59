import assert from "node:assert/strict";
import { journey } from "./app";

journey("a language applies at once, but its writing direction needs a restart", async (visit) => {
  const { page, open } = visit;
  await open("/workbench/auth?bare=1&case=wizard");
  const choose = async (current: string, language: string) => {
    await page.getByText(current, { exact: true }).click();
    await page.getByText(language, { exact: true }).click();
  };
  const direction = () => page.evaluate(() => document.documentElement.dir);

  await choose("EN", "Deutsch");
  await choose("DE", "العربية");
  await page.getByText("AR", { exact: true }).waitFor();
  assert.equal(await direction(), "ltr");
  await page.getByText("أعد التشغيل الآن").click();
  await page.waitForFunction(() => document.documentElement.dir === "rtl");
  await page.getByText("كورفان").first().waitFor();
});

journey(
  "on an Arabic phone the app starts in Arabic, from right to left",
  async ({ page, open }) => {
    await open();
    await page.getByText("لديّ حساب", { exact: true }).waitFor();
    assert.equal(await page.evaluate(() => document.documentElement.dir), "rtl");
  },
  { browser: { locale: "ar-EG" } },
);
