import assert from "node:assert/strict";
import { walk } from "../walk.mjs";

walk("an Arabic phone has the app run from right to left from the first start on", async ({ phone }) => {
  phone.language = "ar-EG";
  phone.open();
  await phone.sees("ابدأ الآن");
  assert.equal(phone.isRightToLeft, true);
});
