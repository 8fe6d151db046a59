import { useI18n } from "@/i18n/provider";
import { FilterChips } from "@/ui/staff/lists/FilterChips";
import { setAdminRouteParams } from "../../frame/route-params";

/** Switches between the whole library and its pending items. */
export function SaLibraryQueueSwitch({ isPendingOnly }: { isPendingOnly: boolean }) {
  const { t } = useI18n();
  return (
    <FilterChips
      options={[
        { value: "all", label: t("recipes.showAll") },
        { value: "pending", label: t("recipes.pendingQueue") },
      ]}
      value={isPendingOnly ? "pending" : "all"}
      onChange={(value) => setAdminRouteParams({ pending: value === "pending" ? "1" : undefined })}
    />
  );
}
