import assert from "node:assert/strict";
import { walk } from "../walk.mjs";

walk("on an Arabic phone the first start is laid out from right to left", async ({ phone }) => {
  phone.language = "ar-EG";
  phone.open();
  await phone.sees("ابدأ الآن");
  assert.equal(phone.isRightToLeft, true);
});
