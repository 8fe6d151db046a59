import { openBrowserAsync } from "expo-web-browser";

/** Shows a web page over the app, so that closing it leads back here. */
export function openInAppBrowser(address: string): void {
  if (/^https?:/i.test(address)) openBrowserAsync(address).catch(() => undefined);
}
