import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import type { Bill } from "../dev-platform/resources/bills";
import { journey } from "./app";
import { button, openMenuOf, press, says } from "./on-page";
import { until } from "./until";

/** The time between the clicks of a double click. */
const DOUBLE_CLICK_MS = 150;

/**
 * Clicks quickly at one place, whatever is there by the second click. Each click has its own timestamp, so neither
 * `between` nor a busy machine changes the time between them.
 */
async function tapQuickly(
  page: Page,
  what: Locator,
  { times = 2, between }: { times?: number; between?: () => Promise<void> } = {},
) {
  await what.click({ trial: true });
  const box = await what.boundingBox();
  assert.ok(box);
  const mouse = { x: box.x + box.width / 2, y: box.y + box.height / 2, button: "left" } as const;
  const browser = await page.context().newCDPSession(page);
  const start = performance.timeOrigin + performance.now();
  for (let clickCount = 1; clickCount <= times; clickCount++) {
    if (clickCount > 1) await between?.();
    const timestamp = (start + (clickCount - 1) * DOUBLE_CLICK_MS) / 1000;
    for (const type of ["mousePressed", "mouseReleased"] as const)
      await browser.send("Input.dispatchMouseEvent", { type, ...mouse, clickCount, timestamp });
  }
}

journey("a double tap sends a message once, but each tap on the glass of water counts", async (visit) => {
  const { page, platform, openAs, open } = visit;
  await openAs("jonas", "/messages");
  await page.getByText("Sara Lindt").click();
  await page.getByRole("textbox", { name: "Message Sara Lindt…" }).fill("See you at six");
  await tapQuickly(page, button(page, "Send"));
  await page.getByRole("img", { name: "Sent" }).last().waitFor();
  const messages = await platform.control.records("messages");
  assert.equal(messages.filter((row) => "content" in row && row.content === "See you at six").length, 1);

  await open("/day");
  const litres = page.getByText(/^[\d.]+ \/ [\d.]+ L$/).first();
  const drunk = async () => Number.parseFloat((await litres.textContent()) ?? "");
  const before = await drunk();
  await tapQuickly(page, button(page, "Add 250 ml of water"), { times: 3 });
  await until(async () => (await drunk()) === before + 0.75, "three glasses of water");
});

journey("the second tap of a double tap doesn't press what has appeared under the finger", async (visit) => {
  const { page, platform } = visit;
  const bills = async () => (await platform.control.records("bills")) as Bill[];
  await visit.openAs("sara", "/coach/payments");
  await page.getByRole("tab", { name: "Bills" }).click();
  const bill = (await bills()).find(({ status, issuerId }) => status === "open" && issuerId === "user-sara");
  assert.ok(bill);
  await openMenuOf(page.getByRole("button", { name: bill.number }).first());
  const markPaid = page.getByRole("menuitem", { name: "Mark paid" });
  await tapQuickly(page, markPaid, { between: () => markPaid.waitFor({ state: "detached" }) });
  await until(
    async () => (await bills()).some(({ id, status }) => id === bill.id && status === "paid"),
    "the bill is paid",
  );
  assert.equal(await page.getByText("Edit bill").count(), 0);
});

journey("a double tap leaves the focus in the field that has just opened", async (visit) => {
  const { page, open } = visit;
  await open();
  await press(page, "I have an account");
  await press(page, "Continue with Email");
  await page.getByTestId("sign-in-name").fill("lea");
  await page.getByTestId("sign-in-password").fill(DEMO_PASSWORD);
  const code = page.getByTestId("two-factor-code");
  await tapQuickly(page, button(page, "Sign in"), { between: () => code.waitFor() });
  await page.keyboard.type("123");
  assert.equal(await code.inputValue(), "123");
});

journey(
  "the last two exercises in view can be ticked, without a tap on the button that slides in",
  async (visit) => {
    const { page } = visit;
    await visit.openAs("mia", "/workbench/exercise-picker?bare=1");
    await page.getByText("open add").click();
    // An exercise's label names its equipment, too. The muscle filters above are checkboxes as well, and there earlier.
    const list = page.getByRole("checkbox", { name: " · " });
    await list.first().click({ trial: true });
    // What is seen of the last row may be its upper edge only.
    const inView = await list.evaluateAll((rows) =>
      rows
        .map((row) => ({ row, y: row.getBoundingClientRect().top + 8 }))
        .filter(({ row, y }) => row.contains(document.elementFromPoint(206, y)))
        .map(({ y }) => y),
    );
    for (const y of inView.slice(-2)) await page.mouse.click(206, y);
    await page.getByRole("button", { name: "Add 2 exercises" }).waitFor();
    assert.equal(
      await page
        .getByTestId("calls")
        .getByText(/onSave/)
        .count(),
      0,
    );
  },
);

journey("a double tap on Continue skips no question", async ({ page, open }) => {
  await open();
  await press(page, "Get started");
  await page.getByText("Female", { exact: true }).last().click();
  for (const question of ["How old are you?", "How tall are you?", "What do you weigh?"]) {
    await tapQuickly(page, button(page, "Continue").last(), { between: () => says(page, question) });
  }
});

journey("a dialog that is closing accepts no second answer", async ({ page, openAs }) => {
  await openAs("mia", "/workbench/dialog?bare=1");
  // Slow enough for a busy machine to handle both taps before the dialog has gone.
  await page.addStyleTag({ content: "* { animation-duration: 3s !important }" });
  const calls = () => page.getByTestId("calls").getByText(/^on/).count();
  let answers = 0;
  const answer = async (question: string, label: string) => {
    await press(page, question);
    const control = button(page, label);
    await tapQuickly(page, control, { between: () => page.waitForTimeout(500) });
    // A tap doesn't go through the closing dialog, either.
    const behind = await button(page, "plain").boundingBox();
    assert.ok(behind);
    await page.mouse.click(behind.x + 10, behind.y + 10);
    await control.waitFor({ state: "detached" });
    assert.equal(await calls(), ++answers);
  };
  await answer("plain", "Yes");
  await answer("firm", "OK");
  assert.equal(await page.getByRole("dialog").count(), 0);
});
