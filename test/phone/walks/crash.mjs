import { walk } from "../walk.mjs";

walk("after a crash in a button's handler, the next start resumes the workout", async ({ phone, signIn }) => {
  phone.open();
  await signIn("mia@example.com");
  await phone.tap("Train");
  await phone.tap("Start workout");
  await phone.tap("Mark set 1 as done");
  // Every press begins with this sound.
  phone.failing.add("SoundManager.playTouchSound");
  await phone.crashes(() => phone.tap("Mark set 2 as done"));

  phone.failing.clear();
  phone.open();
  await phone.tap(/^(Continue|Resume)/);
  await phone.sees("Mark set 2 as done");
});
