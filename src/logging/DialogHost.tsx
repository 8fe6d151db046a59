import { useState } from "react";
import { GENERIC, type PlainDialogKey, type ShellDialogKey } from "@/frame/shell-state";
import { Sheet } from "@/ui/sheet/Sheet";
import { DIALOG_BODIES } from "./dialog-bodies";
import type { CountId } from "./drinks/count-configs";
import { LogCountBody } from "./drinks/LogCountBody";
import { InfoBody } from "./InfoBody";

export interface DialogHostProps {
  /** The sheet is open unless this is null. */
  dialogKey: ShellDialogKey | null;
  /** What the dialog "logCount" counts. */
  logCountId: CountId | null;
  onStepCount: (id: CountId, delta: number) => void;
  close: () => void;
  openDialog: (key: PlainDialogKey) => void;
}

type Opened = Pick<DialogHostProps, "dialogKey" | "logCountId">;

/** The sheet's content; while closing still the last dialog. `opening` is a new `key` for each opening. */
function useShownDialog({ dialogKey, logCountId }: Opened) {
  const [now, setNow] = useState({ dialogKey, logCountId, shown: { dialogKey, logCountId }, opening: 0 });
  if (now.dialogKey === dialogKey && now.logCountId === logCountId) return now;
  const next = dialogKey
    ? { dialogKey, logCountId, shown: { dialogKey, logCountId }, opening: now.opening + 1 }
    : { ...now, dialogKey, logCountId };
  setNow(next);
  return next;
}

/** The shared sheet for the dialogs of a client's day. The shell holds the key of the open one. */
export function DialogHost({ dialogKey, logCountId, onStepCount, close, openDialog }: DialogHostProps) {
  const { shown, opening } = useShownDialog({ dialogKey, logCountId });
  const Body = shown.dialogKey && DIALOG_BODIES[shown.dialogKey];
  const explained = GENERIC.find(({ id }) => id === shown.dialogKey);
  const isTall = shown.dialogKey === "connectedApps";
  return (
    <Sheet open={dialogKey !== null} onClose={close} tall={isTall} scrollable={!isTall}>
      {explained ? (
        <InfoBody {...explained} onClose={close} />
      ) : Body ? (
        <Body key={opening} onClose={close} onLogMeasurement={() => openDialog("measure")} />
      ) : shown.logCountId ? (
        <LogCountBody key={opening} countId={shown.logCountId} onStepCount={onStepCount} onClose={close} />
      ) : null}
    </Sheet>
  );
}
