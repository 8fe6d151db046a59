import NetInfo from "@react-native-community/netinfo";
import { AppState } from "react-native";
import { emitAppEvent } from "../events";

let offline = false;

/** False only if the device itself reports that it has no connection. */
export const isDeviceOnline = (): boolean => !offline;

/** Turns what the device reports into the events "online", "offline" and "focus". Called once, at start. */
export function watchDeviceSignals(): void {
  NetInfo.addEventListener((state) => {
    const wasOffline = offline;
    offline = state.isConnected === false;
    if (offline !== wasOffline) emitAppEvent(offline ? "offline" : "online");
  });
  let active = AppState.currentState === "active";
  AppState.addEventListener("change", (state) => {
    const wasActive = active;
    active = state === "active";
    if (active && !wasActive) emitAppEvent("focus");
  });
}
