import type { ComponentType } from "react";
import type { GenericDialogKey, PlainDialogKey, ShellDialogKey } from "@/frame/shell-state";
import { LogBodyFatDialog } from "./body/LogBodyFatDialog";
import { LogCycleDialog } from "./body/LogCycleDialog";
import { LogMindfulDialog } from "./body/LogMindfulDialog";
import { LogSleepDialog } from "./body/LogSleepDialog";
import { LogWeightDialog } from "./body/LogWeightDialog";
import { MeasurementForm } from "./body/MeasurementForm";
import { ProgressPhotoDialog } from "./body/ProgressPhotoDialog";
import { ConnectedAppsBody } from "./ConnectedAppsBody";

export interface DialogBodyProps {
  onClose: () => void;
  /** The same sheet turns into the measurements form. */
  onLogMeasurement: () => void;
}

type Body = ComponentType<DialogBodyProps>;

/**
 * What the client's dialogs show, by their key. A new dialog is one line. A sheet gets a key of the shell (here or in
 * `ShellSheetKey`) when several places open it, or something outside the tabs; otherwise its screen holds it.
 */
export const DIALOG_BODIES: Partial<Record<ShellDialogKey, Body>> = {
  connectedApps: ConnectedAppsBody,
  measure: MeasurementForm,
  weight: LogWeightDialog,
  bodyFat: LogBodyFatDialog,
  sleep: LogSleepDialog,
  mindful: LogMindfulDialog,
  cycle: LogCycleDialog,
  photo: ProgressPhotoDialog,
} satisfies Record<Exclude<PlainDialogKey, GenericDialogKey>, Body>;
