import { I18nManager } from "react-native";

/** Whether this run of the app is laid out right to left. It doesn't change before the next start. */
export const startedRightToLeft: boolean = I18nManager.isRTL;

/** Sets the direction for the next start. */
export function setNextDirection(rightToLeft: boolean): void {
  I18nManager.allowRTL(rightToLeft);
  I18nManager.forceRTL(rightToLeft);
}
