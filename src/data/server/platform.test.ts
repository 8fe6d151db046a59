import { unwrap } from "@/domain/replies";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { nextGoogleChoice } from "../../../test/fake-google";
import { runningPlatform } from "../../../test/running-platform";
import { isLikelyNetworkError } from "../device/failure-kinds";
import { api } from "./api";
import { authClient, signOutOfService } from "./auth-client";
import { users } from "./endpoints/users";
import { nativeSocialSignIn } from "./native-sign-in";

const platform = runningPlatform();
beforeEach(() => platform.control.reset());

const who = async () => unwrap(await users.me())?.email;

it("signs in by e-mail and by user name, and out again, also while the server is down", async () => {
  expect(
    (await authClient.signIn.email({ email: "mia@example.com", password: "wrong" })).error,
  ).toMatchObject({
    status: 401,
    code: "INVALID_EMAIL_OR_PASSWORD",
  });
  await authClient.signIn.email({ email: "mia@example.com", password });
  expect(await who()).toBe("mia@example.com");
  expect(await signOutOfService()).toBe(true);
  await expect(who()).rejects.toMatchObject({ status: 401 });

  await authClient.signIn.username({ username: "sara", password });
  expect(await who()).toBe("sara@example.com");
  await platform.control.fault({ path: "/auth/*", drop: "request" });
  expect(await signOutOfService()).toBe(false);
  await expect(who()).rejects.toMatchObject({ status: 401 });
});

it("asks for a code once, then trusts the phone until it signs out", async () => {
  const signIn = () => authClient.signIn.email({ email: "lea@example.com", password });
  expect((await signIn()).data).toMatchObject({ twoFactorRedirect: true });
  await expect(who()).rejects.toMatchObject({ status: 401 });
  const code = await platform.control.twoFactorCode("lea");
  expect((await authClient.twoFactor.verifyTotp({ code, trustDevice: true })).error).toBeNull();
  expect(await who()).toBe("lea@example.com");

  await platform.control.endSessions("lea");
  await expect(who()).rejects.toMatchObject({ status: 401 });
  expect((await signIn()).data).not.toHaveProperty("twoFactorRedirect");
  expect(await who()).toBe("lea@example.com");
  await signOutOfService();
});

it("signs in with a Google account that the server accepts", async () => {
  const idToken = await platform.control.mintIdToken({ provider: "google", email: "mia@example.com" });
  nextGoogleChoice({ type: "success", data: { idToken } });
  expect(await nativeSocialSignIn("google")).toBe(true);
  expect(await who()).toBe("mia@example.com");
  await signOutOfService();
});

it("a lost response counts as a lost connection, not as a refusal", async () => {
  await platform.control.fault({ path: "/users/me", drop: "response" });
  const error = await api.get<never>("/users/me").catch((reason) => reason);
  expect([error.status, isLikelyNetworkError(error)]).toEqual([undefined, true]);
});
