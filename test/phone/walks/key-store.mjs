import { DEMO_PASSWORD } from "../../../dev-platform/demo/accounts.ts";
import { walk } from "../walk.mjs";

const READING = "ExpoSecureStore.getValueWithKeyAsync";

walk("the Day tab opens although the phone's key store doesn't respond", async ({ phone, signIn }) => {
  phone.open();
  await signIn("jonas@example.com");
  await phone.sees("Hydration: 0.95 L");
  phone.background();
  phone.kill();

  phone.silent.add(READING);
  phone.longestWait = 5000;
  phone.open();
  await phone.sees("Hydration: 0.95 L");
});

walk("a sign-in that the key store makes fail says why", async ({ phone }) => {
  phone.failing.add(READING);
  phone.open();
  await phone.tap("sign-in");
  await phone.tap("sign-in-with-email");
  await phone.type("sign-in-name", "jonas@example.com");
  await phone.type("sign-in-password", DEMO_PASSWORD);
  await phone.tap("sign-in-submit");
  await phone.sees(/^Your phone's secure storage doesn't answer/);
});
