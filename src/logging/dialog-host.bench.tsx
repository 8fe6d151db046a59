import { useState } from "react";
import type { ShellDialogKey } from "@/frame/shell-state";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { DialogHost } from "./DialogHost";

const KEYS: readonly ShellDialogKey[] = [
  "logCount",
  "weight",
  "measure",
  "photo",
  "sleep",
  "bodyFat",
  "mindful",
  "cycle",
  "connectedApps",
];

/** The dialogs of a client's day as the shell opens them. They need somebody who is signed in. */
export default function DialogHostBench() {
  const calls = useCalls();
  const [key, setKey] = useState<ShellDialogKey | null>(null);
  return (
    <Case name="dialogs" className="flex-row flex-wrap gap-8">
      {KEYS.map((name) => (
        <Button key={name} variant="tonal" onPress={() => setKey(name)}>
          {name}
        </Button>
      ))}
      <DialogHost
        dialogKey={key}
        logCountId={key === "logCount" ? "water" : null}
        onStepCount={calls("onStepCount")}
        close={() => setKey(null)}
        openDialog={setKey}
      />
    </Case>
  );
}
