import { writeLocalDataOwner } from "./data-owner";
import {
  clearOfflineSession,
  daysUntilOfflineSessionExpiry,
  isDailyOfflineNoticeDue,
  isIdentityUnreachable,
  isOfflineSessionValid,
  markDailyOfflineNoticeShown,
  offlineIdentity,
  rememberOfflineSession,
  resolveOfflineIdentity,
} from "./offline-session";
import {
  bindPendingPrivacyAcceptance,
  forgetPendingPrivacyAcceptance,
  PRIVACY_POLICY_VERSION,
  rememberPendingPrivacyAcceptance,
  sendPendingPrivacyAcceptance,
} from "./privacy-acceptance";
import { getPostAuthDestination } from "./role-destinations";

const HOUR = 60 * 60 * 1000;
const WEEK = 7 * 24 * HOUR;
const client = {
  userId: "mia",
  role: "client",
  dataStorageMode: "local",
  name: "Mia",
  onboardingCompleted: true,
} as const;

beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 4, 1, 12) }));
afterEach(() => {
  jest.useRealTimers();
  clearOfflineSession();
});

test.each([
  [{ role: "superadmin", isCompanyOwner: true }, "/superadmin/analytics"],
  [{ role: "coach", isCompanyOwner: true }, "/company/dashboard"],
  [{ role: "coach" }, "/coach/dashboard"],
  [{ role: "client" }, "/day"],
  [{ role: "company" }, "/"],
  [{}, "/"],
  [null, "/"],
])("%j starts at %s", (user, home) => {
  expect(getPostAuthDestination(user as Parameters<typeof getPostAuthDestination>[0])).toBe(home);
});

test("a device-only client gets in without the server for a week", () => {
  expect(resolveOfflineIdentity().refusedBecause).toBe("no-session");
  rememberOfflineSession(client);
  jest.advanceTimersByTime(1);
  expect(daysUntilOfflineSessionExpiry()).toBe(7);
  jest.advanceTimersByTime(WEEK - 2);
  expect([isOfflineSessionValid(), daysUntilOfflineSessionExpiry()]).toEqual([true, 1]);
  expect(offlineIdentity()).toMatchObject({ id: "mia", dataStorageMode: "local", offlineSynthesized: true });
  jest.advanceTimersByTime(1);
  expect([resolveOfflineIdentity().refusedBecause, daysUntilOfflineSessionExpiry()]).toEqual(["expired", 0]);
});

test.each([
  [{ role: "coach" }, "not-client"],
  [{ dataStorageMode: "server" }, "not-local-mode"],
  [{ onboardingCompleted: undefined }, "onboarding-incomplete"],
] as const)("an offline session with %j is refused: %s", (fields, because) => {
  rememberOfflineSession({ ...client, ...fields });
  expect(resolveOfflineIdentity()).toEqual({ identity: null, refusedBecause: because });
});

test("the notice is due once a day", () => {
  expect(isDailyOfflineNoticeDue()).toBe(false);
  rememberOfflineSession(client);
  expect(isDailyOfflineNoticeDue()).toBe(true);
  markDailyOfflineNoticeShown();
  jest.advanceTimersByTime(23 * HOUR);
  expect(isDailyOfflineNoticeDue()).toBe(false);
  jest.advanceTimersByTime(HOUR);
  expect(isDailyOfflineNoticeDue()).toBe(true);
});

test.each([
  [null, false],
  [{ status: 401 }, false],
  [{ status: 404 }, false],
  [{ status: 429 }, true],
  [{ status: 503 }, true],
  [new Error("Network request failed"), true],
])("%j means that the server can't be reached: %s", (error, unreachable) => {
  expect(isIdentityUnreachable(error)).toBe(unreachable);
});

test("a privacy acceptance is sent for the account that gave it, and retried until it has arrived", async () => {
  const send = jest.fn(async (_version: string) => undefined);
  const signInAs = (owner: string) => {
    writeLocalDataOwner(owner);
    bindPendingPrivacyAcceptance(owner);
  };
  rememberPendingPrivacyAcceptance();
  signInAs("ann");
  send.mockRejectedValueOnce(new Error("offline"));
  expect(await sendPendingPrivacyAcceptance(send)).toBe(false);

  // An unfinished registration, then a sign-in with an existing account.
  rememberPendingPrivacyAcceptance();
  forgetPendingPrivacyAcceptance();
  signInAs("ben");
  expect(await sendPendingPrivacyAcceptance(send)).toBe(false);

  signInAs("ann");
  expect(await sendPendingPrivacyAcceptance(send)).toBe(true);
  expect(await sendPendingPrivacyAcceptance(send)).toBe(false);
  expect(send.mock.calls).toEqual([[PRIVACY_POLICY_VERSION], [PRIVACY_POLICY_VERSION]]);
});
