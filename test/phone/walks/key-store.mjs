import { DEMO_PASSWORD } from "../../../dev-platform/demo/accounts.ts";
import { walk } from "../walk.mjs";

const READING = "ExpoSecureStore.getValueWithKeyAsync";

walk("the day stands although the phone's key store doesn't answer", async ({ phone, signIn }) => {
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

walk("whoever signs in while the key store fails reads why that can't be", async ({ phone }) => {
  phone.failing.add(READING);
  phone.open();
  await phone.tap("sign-in");
  await phone.tap("sign-in-with-email");
  await phone.type("sign-in-name", "jonas@example.com");
  await phone.type("sign-in-password", DEMO_PASSWORD);
  await phone.tap("sign-in-submit");
  await phone.sees(/^Your phone's secure storage doesn't answer/);
});
