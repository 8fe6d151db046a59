import { later } from "@/frame/later";
import type { AdminSettingsPage } from "../settings/settings-page";

/** The owner's own rows of the settings. */
export const COMPANY_SETTINGS_PAGES: readonly AdminSettingsPage[] = [
  {
    id: "learn",
    label: "company.settings.section.learn",
    icon: "ph-graduation-cap",
    page: later(async () => (await import("../settings/learn/CompanyLearnPage")).CompanyLearnPage),
  },
];
