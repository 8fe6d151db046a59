import { Linking } from "react-native";
import { holdUntilReturn } from "./in-use";

const OPENABLE = /^(https?|mailto|tel):/i;

/** Opens a web page, a new mail or the phone's dialler. An address of any other kind does nothing. */
export function openLink(address: string): void {
  if (!OPENABLE.test(address)) return;
  holdUntilReturn();
  Linking.openURL(address).catch(() => undefined);
}
