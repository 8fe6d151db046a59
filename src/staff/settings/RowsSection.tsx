import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { MoreRow } from "@/more/MoreRow";
import { MoreSection } from "@/more/MoreSection";
import { setAdminRouteParams } from "../frame/route-params";
import type { AdminSettingsPage } from "./settings-page";

interface RowsSectionProps {
  title?: TextKey;
  rows: readonly AdminSettingsPage[];
}

const actionOf = ({ id, onPress, page }: AdminSettingsPage) =>
  onPress ?? (page && (() => setAdminRouteParams({ settingsPage: id })));

/** Rows of the settings that belong together. */
export function RowsSection({ title, rows }: RowsSectionProps) {
  const { t } = useI18n();
  if (rows.length === 0) return null;
  return (
    <MoreSection title={title && t(title)}>
      {rows.map((row, index) => (
        <MoreRow
          key={row.id}
          icon={row.icon}
          title={t(row.label)}
          subtitle={row.hint && t(row.hint)}
          value={row.value}
          onPress={actionOf(row)}
          divider={index < rows.length - 1}
        />
      ))}
    </MoreSection>
  );
}
