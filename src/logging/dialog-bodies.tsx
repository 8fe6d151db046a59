import type { ComponentType } from "react";
import type { ShellDialogKey } from "@/shell/shell-state";
import { ConnectedAppsBody } from "./ConnectedAppsBody";
import { MeasurementForm } from "./MeasurementForm";

export interface DialogBodyProps {
  onClose: () => void;
  /** The same sheet turns into the measurements form. */
  onLogMeasurement: () => void;
}

/** What the client's dialogs show, by their key. A new dialog is one line. */
export const DIALOG_BODIES: Partial<Record<ShellDialogKey, ComponentType<DialogBodyProps>>> = {
  connectedApps: ConnectedAppsBody,
  measure: MeasurementForm,
};
