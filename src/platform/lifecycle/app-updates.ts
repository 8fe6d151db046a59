import * as Updates from "expo-updates";

export const updatesEnabled = (): boolean => Updates.isEnabled;

/** Downloads an update if there is one; returns whether it is ready to be applied. */
export async function downloadUpdate(): Promise<boolean> {
  const { isAvailable } = await Updates.checkForUpdateAsync();
  return isAvailable && (await Updates.fetchUpdateAsync()).isNew;
}

/** Restarts the app with the downloaded update. */
export const applyUpdate = (): Promise<void> => Updates.reloadAsync();
