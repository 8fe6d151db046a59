import { walk } from "../walk.mjs";

walk("somebody signs out, and another person signs in", async ({ phone, signIn }) => {
  phone.open();
  await signIn("jonas@example.com");
  await phone.sees("Hey, Jonas");
  await phone.tap(/^Profile & settings/);
  await phone.tap("Profile & settings");
  await phone.tap("Log out");
  await signIn("mia@example.com");
  await phone.sees("Hey, Mia");
  await phone.seesNo("Hey, Jonas");
});
