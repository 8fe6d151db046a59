import { walk } from "../walk.mjs";

walk("the Day tab shows although the network never responds", async ({ phone, signIn }) => {
  phone.open();
  await signIn("jonas@example.com");
  await phone.sees("Hydration: 0.95 L");
  phone.background();
  phone.kill();

  phone.network = "silent";
  phone.open();
  await phone.sees("Hydration: 0.95 L");
});
