import { useState } from "react";
import { useI18n } from "@/i18n/provider";
import { FilterChips } from "@/ui/staff/lists/FilterChips";
import { CoachSupplementCatalogue } from "./CoachSupplementCatalogue";
import { CoachSupplementTemplates } from "./CoachSupplementTemplates";

const VIEWS = ["templates", "catalogue"] as const;

/** A coach's supplement plans, and what the coaches of the team have added to the catalogue. */
export function CoachSupplements() {
  const { t } = useI18n();
  const [view, setView] = useState<(typeof VIEWS)[number]>("templates");
  return (
    <>
      <FilterChips
        options={VIEWS.map((value) => ({ value, label: t(`supplementPlan.views.${value}`) }))}
        value={view}
        onChange={setView}
      />
      {view === "templates" ? <CoachSupplementTemplates /> : <CoachSupplementCatalogue />}
    </>
  );
}
