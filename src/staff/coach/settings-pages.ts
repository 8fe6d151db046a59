import { lazyPart } from "@/frame/lazy";
import type { AdminSettingsPage } from "../settings/settings-page";

/** Opened by the row that shows who is signed in. */
export const COACH_ACCOUNT_PAGE: AdminSettingsPage = {
  id: "profile",
  label: "coach.settings.section.profile",
  page: lazyPart(async () => (await import("./profile/ProfileCards")).ProfileCards),
};

/** The coach's own rows of the settings. */
export const COACH_SETTINGS_PAGES: readonly AdminSettingsPage[] = [
  {
    id: "availability",
    label: "coach.settings.section.availability",
    icon: "ph-calendar-blank",
    page: lazyPart(async () => (await import("./calendar/hours/AvailabilityPage")).AvailabilityPage),
  },
  {
    id: "learn",
    label: "coach.settings.section.learn",
    icon: "ph-graduation-cap",
    page: lazyPart(async () => (await import("../settings/learn/CoachLearnPage")).CoachLearnPage),
  },
];
