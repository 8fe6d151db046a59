import { writeLocalDataOwner } from "@/data/device/data-owner";
import { forgetGuest } from "@/data/device/guest-permissions";
import { readHealthConsent } from "@/data/device/health-consent";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { integrations } from "@/data/server/endpoints/integrations";
import { platform } from "@/data/server/endpoints/platform";
import { users } from "@/data/server/endpoints/users";
import { syncHealthInBackground } from "@/health/auto-sync";
import { notice } from "@/platform/notice";
import { readDeviceItem } from "@/platform/storage/device-storage";
import { forgetHealthStore, healthStore } from "../../test/fake-health-connect";
import {
  finishPermissionsAfterSignUp,
  requestOnboardingHealth,
  requestOnboardingNotifications,
} from "./permissions";

const update = jest.spyOn(users, "updateMe");
const subscribe = jest.spyOn(platform, "subscribePush");
const upload = jest.spyOn(integrations, "appleHealthSync");

beforeEach(() => {
  forgetHealthStore();
  for (const call of [update, subscribe, upload]) call.mockReset().mockResolvedValue({});
});
afterEach(() => {
  rememberStorageMode("server");
  writeLocalDataOwner(null);
});

test("reminders that couldn't be saved are reported, and the phone's permission is requested all the same", async () => {
  const tell = jest.spyOn(notice, "error");
  update.mockRejectedValue(new Error("unreachable"));
  const topics = { water_nudges: true };
  expect(await requestOnboardingNotifications({ signedIn: true, topics })).toBe("granted");
  expect(subscribe).toHaveBeenCalled();
  expect(tell).toHaveBeenCalledWith(expect.stringContaining("could not be saved"));
});

test("after a refusal of health data here, the tabs don't ask again", async () => {
  healthStore.installed = true;
  expect(await requestOnboardingHealth({ signedIn: true, userId: "refuses" })).toBe("denied");
  await syncHealthInBackground({ userId: "refuses" });
  expect(healthStore.timesAsked).toBe(1);
});

test("without a health store the phone can't ask yet, so the tabs ask once there is one", async () => {
  expect(await requestOnboardingHealth({ signedIn: true, userId: "later" })).toBe("unsupported");
  healthStore.installed = true;
  await syncHealthInBackground({ userId: "later" });
  expect(healthStore.timesAsked).toBe(1);
});

test.each([
  ["server", 1],
  ["local", 0],
])("with data kept on the %s, health values are uploaded %i times", async (mode, times) => {
  writeLocalDataOwner("u1");
  rememberStorageMode(mode);
  Object.assign(healthStore, { installed: true, answer: ["Steps"] });
  expect(await requestOnboardingHealth({ signedIn: true, userId: mode })).toBe("granted");
  expect(upload).toHaveBeenCalledTimes(times);
});

test("a guest's permissions are applied to the new account once", async () => {
  Object.assign(healthStore, { installed: true, answer: ["Steps"] });
  await requestOnboardingNotifications({ signedIn: false, topics: { water_nudges: true } });
  await requestOnboardingHealth({ signedIn: false });
  expect([update.mock.calls.length, upload.mock.calls.length]).toEqual([0, 0]);
  writeLocalDataOwner("newcomer");
  await finishPermissionsAfterSignUp();
  await finishPermissionsAfterSignUp();
  expect(update.mock.calls).toEqual([[{ notificationTopics: { water_nudges: true } }]]);
  expect(upload).toHaveBeenCalledTimes(1);
  expect(readDeviceItem("korvane.onboarding.healthGranted")).toBeNull();
  expect(await readHealthConsent("newcomer")).toBe(true);
});

test("a guest's permissions don't apply to the next account once the guest is forgotten", async () => {
  Object.assign(healthStore, { installed: true, answer: ["Steps"] });
  await requestOnboardingNotifications({ signedIn: false, topics: { water_nudges: true } });
  await requestOnboardingHealth({ signedIn: false });
  forgetGuest();
  writeLocalDataOwner("next");
  await finishPermissionsAfterSignUp();
  expect([update.mock.calls, upload.mock.calls, await readHealthConsent("next")]).toEqual([
    [],
    [],
    undefined,
  ]);
});
