import { walk } from "../walk.mjs";

walk("a workout goes on after Android has killed the app", async ({ phone, signIn }) => {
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
});
