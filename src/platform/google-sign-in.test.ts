import { forgetGoogleAccount } from "./google-sign-in";

test("the account can be forgotten without a sign-in in this run of the app", async () => {
  await expect(forgetGoogleAccount()).resolves.toBeUndefined();
});
