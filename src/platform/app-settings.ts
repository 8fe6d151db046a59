import { Linking } from "react-native";
import { holdUntilReturn } from "./in-use";

export const canOpenAppSettings = true;

/** Opens the phone's settings for this app, where someone can allow what was refused. */
export function openAppSettings(): void {
  holdUntilReturn();
  Linking.openSettings().catch(() => undefined);
}
