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

walk("after a sign-out and a restart, Google asks the next user for an account", async (visit) => {
  const { phone, platform } = visit;
  const continueAs = async (email) => {
    phone.googleToken = await platform.control.mintIdToken({ provider: "google", email });
    await phone.tap("sign-in");
    await phone.tap("Continue with Google");
  };
  phone.open();
  await continueAs("jonas@example.com");
  await phone.sees("Hey, Jonas");
  phone.kill();

  phone.open();
  await phone.tap(/^Profile & settings/);
  await phone.tap("Profile & settings");
  await phone.tap("Log out");
  await continueAs("mia@example.com");
  await phone.sees("Hey, Mia");
});
