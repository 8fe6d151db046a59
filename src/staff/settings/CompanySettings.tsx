import { COMPANY_SETTINGS_PAGES } from "../company/settings-pages";
import { AdminSettingsScreen } from "./AdminSettingsScreen";

export const CompanySettings = () => (
  <AdminSettingsScreen title="company.settings.title" rows={COMPANY_SETTINGS_PAGES} />
);
