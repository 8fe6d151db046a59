import { lazyPart } from "@/frame/lazy";
import type { AdminSettingsPage } from "../settings/settings-page";

/** The owner's own rows of the settings. */
export const COMPANY_SETTINGS_PAGES: readonly AdminSettingsPage[] = [
  {
    id: "about",
    label: "company.settings.section.about",
    icon: "ph-buildings",
    page: lazyPart(async () => (await import("./settings/CompanyAboutSection")).CompanyAboutSection),
  },
  {
    id: "clients",
    label: "company.settings.section.clientSubscriptions",
    icon: "ph-users-three",
    page: lazyPart(
      async () =>
        (await import("./settings/CompanyClientSubscriptionsSection")).CompanyClientSubscriptionsSection,
    ),
  },
  {
    id: "theme",
    label: "company.settings.section.theme",
    icon: "ph-palette",
    page: lazyPart(async () => (await import("./settings/CompanyThemeSection")).CompanyThemeSection),
  },
  {
    id: "sync",
    label: "company.settings.section.sync",
    icon: "ph-arrows-clockwise",
    page: lazyPart(async () => (await import("./settings/CompanySyncSection")).CompanySyncSection),
  },
  {
    id: "learn",
    label: "company.settings.section.learn",
    icon: "ph-graduation-cap",
    page: lazyPart(async () => (await import("../settings/learn/CompanyLearnPage")).CompanyLearnPage),
  },
];
