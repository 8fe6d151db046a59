import { router, useLocalSearchParams } from "expo-router";
import { normalizeProgressSection, type ProgressSection } from "@/domain/day/progress-sections";
import { openLogSheet } from "@/frame/log-sheet-routes";
import { useShellActions } from "@/frame/shell-context";
import { ProgressShell } from "@/progress/ProgressShell";

const showSection = (section: ProgressSection) =>
  router.setParams({ section: normalizeProgressSection(section, "client") });

/** The client's progress. The section is in the URL, so that links can open it. */
export function OwnProgress({ clientId }: { clientId: string }) {
  const { section } = useLocalSearchParams();
  const { set } = useShellActions();
  return (
    <ProgressShell
      clientId={clientId}
      variant="client"
      showHeading={false}
      section={normalizeProgressSection(typeof section === "string" ? section : null, "client")}
      onSectionChange={showSection}
      actions={{
        onLogWeight: () => set("dialog", "weight"),
        onLogMeasurement: () => set("dialog", "measure"),
        onAddPhoto: () => set("dialog", "photo"),
        onStartWorkout: () => set("sheet", "workoutTemplates"),
        onQuickLog: () => openLogSheet({ k: "menu" }),
      }}
    />
  );
}
