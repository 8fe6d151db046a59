import assert from "node:assert/strict";
import { walk } from "../walk.mjs";

walk("a body photo leaves no copies behind", async ({ phone, signIn }) => {
  phone.open();
  await signIn("mia@example.com");
  await phone.tap("Fitness");
  await phone.tap("Photos");
  await phone.tap("Add photo");
  await phone.tap("Upload");
  await phone.sees("New photo");
  await phone.tap("Save");
  await phone.sees("Progress photo saved.");
  assert.notDeepEqual(phone.cachedPictures(), []);
  phone.kill();

  phone.open();
  await phone.sees("Log");
  assert.deepEqual(phone.cachedPictures(), []);
});
