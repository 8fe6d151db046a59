import { useState } from "react";
import { View } from "react-native";
import { normalizeProgressSection, type ProgressSection } from "@/domain/day/progress-sections";
import { useCurrentUser } from "@/hooks/me";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { ProgressShell } from "./ProgressShell";

function CoachView() {
  const [section, setSection] = useState<ProgressSection>(normalizeProgressSection(null));
  const calls = useCalls();
  return (
    <ProgressShell
      clientId="user-jonas"
      variant="coach"
      section={section}
      onSectionChange={setSection}
      headerAction={
        <Button variant="tonal" size="small" startIcon="ph-plus" onPress={calls("log")}>
          Log Entry
        </Button>
      }
    />
  );
}

function OwnView() {
  const [section, setSection] = useState<ProgressSection>("weight");
  const calls = useCalls();
  return (
    <ProgressShell
      clientId={useCurrentUser()?.id}
      section={section}
      onSectionChange={setSection}
      actions={{
        onLogWeight: calls("onLogWeight"),
        onLogMeasurement: calls("onLogMeasurement"),
        onAddPhoto: calls("onAddPhoto"),
        onStartWorkout: calls("onStartWorkout"),
      }}
    />
  );
}

/** Somebody's own progress, and that of the demo client "jonas" as his coach "sara" sees it when she is signed in. */
export default function ProgressBench() {
  return (
    <View>
      <Case name="coach">
        <CoachView />
      </Case>
      <Case name="client">
        <OwnView />
      </Case>
    </View>
  );
}
