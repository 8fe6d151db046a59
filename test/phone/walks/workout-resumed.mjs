import assert from "node:assert/strict";
import { walk } from "../walk.mjs";

walk("a workout resumes after Android has killed the app", async ({ phone, signIn }) => {
  phone.open();
  await signIn("mia@example.com");
  await phone.tap("Train");
  await phone.tap("Start workout");
  await phone.tap("Mark set 1 as done");
  phone.background();
  phone.kill();

  phone.open();
  await phone.tap(/^(Continue|Resume)/);
  await phone.sees("Mark set 2 as done");

  // Finishing leads back to the value that can't be read, with the keyboard open.
  await phone.type("Set 2 reps", "1.2.5");
  while (phone.has("Next exercise")) await phone.tap("Next exercise");
  await phone.tap("Finish workout");
  await phone.sees("Set 2 reps");
  assert.ok(await phone.canTypeInto("Set 2 reps"), "The keyboard has closed");
});
