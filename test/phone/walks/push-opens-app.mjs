import { walk } from "../walk.mjs";

walk("a tapped push opens its page, the app having been closed", async ({ phone, signIn }) => {
  phone.open();
  await signIn("jonas@example.com");
  phone.kill();

  phone.tapNotification({ url: "/train" });
  await phone.sees("Start workout");
});
