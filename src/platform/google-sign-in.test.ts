import { forgetGoogleAccount } from "./google-sign-in";

test("the account is forgotten also when nobody has signed in since the app started", async () => {
  await expect(forgetGoogleAccount()).resolves.toBeUndefined();
});
