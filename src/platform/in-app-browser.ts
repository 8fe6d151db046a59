import { openBrowserAsync } from "expo-web-browser";
import { blockRestartUntilReturn } from "./lifecycle/restart-block";

/** Shows a web page over the app, so that closing it leads back here. */
export function openInAppBrowser(address: string): void {
  if (!/^https?:/i.test(address)) return;
  blockRestartUntilReturn();
  openBrowserAsync(address).catch(() => undefined);
}
