import { Linking } from "react-native";
import { blockRestartUntilReturn } from "./lifecycle/restart-block";

export const canOpenAppSettings = true;

/** Opens the phone's settings for this app, where refused permissions can be granted. */
export function openAppSettings(): void {
  blockRestartUntilReturn();
  Linking.openSettings().catch(() => undefined);
}
