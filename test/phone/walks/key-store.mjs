import { walk } from "../walk.mjs";

walk(
  "while the phone's key store fails, the day stands and whoever signs in reads why",
  async ({ phone, signIn }) => {
    phone.open();
    await signIn("jonas@example.com");
    await phone.sees("Hydration: 0.95 L");
    phone.background();
    phone.kill();

    phone.silent.add("ExpoSecureStore.getValueWithKeyAsync");
    phone.longestWait = 5000;
    phone.open();
    await phone.sees("Hydration: 0.95 L");
  },
);
