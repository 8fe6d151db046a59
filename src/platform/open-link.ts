import { Linking } from "react-native";
import { blockRestartUntilReturn } from "./lifecycle/restart-block";

const OPENABLE = /^(https?|mailto|tel):/i;

/** Opens a web page, a new mail or the phone's dialler. Other kinds of URLs are ignored. */
export function openLink(address: string): void {
  if (!OPENABLE.test(address)) return;
  blockRestartUntilReturn();
  Linking.openURL(address).catch(() => undefined);
}
