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
  /** Shows the measurements form in the same sheet. */
  onLogMeasurement: () => void;
}

type Body = ComponentType<DialogBodyProps>;

/**
 * The contents of the client's dialogs, by key. A new dialog is one line. A sheet only gets a key in the shell (here or
 * in `ShellSheetKey`) if it is opened from several places, or from outside the tabs; otherwise its screen owns it.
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
