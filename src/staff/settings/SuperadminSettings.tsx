import { AdminSettingsScreen } from "./AdminSettingsScreen";

export const SuperadminSettings = () => <AdminSettingsScreen title="sa.settings.title" rows={[]} />;
