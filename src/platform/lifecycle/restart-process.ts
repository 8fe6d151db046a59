import { reloadAsync } from "expo-updates";
import { DevSettings } from "react-native";
import { appStart } from "./app-start";

/** Ends the process and starts the app afresh. False where this build can't. */
export const restartProcess = (): boolean => appStart?.restartProcess() ?? false;

/** Reloads the app's script within the process. */
export async function reloadScript(): Promise<void> {
  try {
    await reloadAsync();
  } catch {
    DevSettings.reload();
  }
}
