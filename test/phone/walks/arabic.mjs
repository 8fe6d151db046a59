import { walk } from "../walk.mjs";

walk("choosing Arabic changes the writing direction, also after a restart", async ({ phone, signIn }) => {
  phone.open();
  await signIn("jonas@example.com");
  await phone.tap(/^Profile & settings/);
  await phone.tap("Profile & settings");
  await phone.tap(/^Language/);
  await phone.tap(/العربية/);
  await phone.tap("أعد التشغيل الآن");

  await phone.seesNo("أعد التشغيل الآن");
  await phone.sees("التدريب");
  if (!phone.isRightToLeft) throw new Error("The app still runs from left to right");
});
