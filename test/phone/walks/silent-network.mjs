import { walk } from "../walk.mjs";

walk("the day is there although the network never answers", async ({ phone, signIn }) => {
  phone.open();
  await signIn("jonas@example.com");
  await phone.sees("Hydration: 0.95 L");
  phone.background();
  phone.kill();

  phone.network = "silent";
  phone.open();
  await phone.sees("Hydration: 0.95 L");
});
