import { requireOptionalNativeModule } from "expo";
import { reloadAsync } from "expo-updates";
import { DevSettings } from "react-native";

const native = requireOptionalNativeModule<{ restartProcess?: () => boolean }>("AppRestart");

/** Ends the process and starts the app afresh. False where this build can't. */
export const restartProcess = (): boolean => native?.restartProcess?.() ?? false;

/** Loads the app's script anew within the process. */
export async function reloadScript(): Promise<void> {
  try {
    await reloadAsync();
  } catch {
    DevSettings.reload();
  }
}
