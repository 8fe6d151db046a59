import { deviceStorage } from "@/platform/storage/device-storage";
import { clearOnboardingDraft, readOnboardingDraft, writeOnboardingDraft } from "./onboarding-draft";

const KEY = "korvane-onboarding-draft";

afterEach(clearOnboardingDraft);

test("a draft is restored as it was stored", () => {
  expect(readOnboardingDraft()).toBeNull();
  writeOnboardingDraft({ answers: { gender: "female", weightKg: 62.5 }, pageIndex: 4 });
  expect(readOnboardingDraft()).toEqual({ answers: { gender: "female", weightKg: 62.5 }, pageIndex: 4 });
  clearOnboardingDraft();
  expect(deviceStorage.getItem(KEY)).toBeNull();
});

test.each(["[1]", "7", "null", "{}", '{"answers":null}', "{half", ""])("%p is no draft", (text) => {
  deviceStorage.setItem(KEY, text);
  expect(readOnboardingDraft()).toBeNull();
});

test("an invalid page index becomes 0", () => {
  deviceStorage.setItem(KEY, '{"answers":{},"pageIndex":"x"}');
  expect(readOnboardingDraft()).toEqual({ answers: {}, pageIndex: 0 });
});
