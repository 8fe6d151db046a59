import { openBrowserAsync } from "expo-web-browser";
import { holdUntilReturn } from "./in-use";

/** Shows a web page over the app, so that closing it leads back here. */
export function openInAppBrowser(address: string): void {
  if (!/^https?:/i.test(address)) return;
  holdUntilReturn();
  openBrowserAsync(address).catch(() => undefined);
}
