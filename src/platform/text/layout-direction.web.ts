import { readDeviceItem, writeDeviceItem } from "../storage/device-storage";
import { preferredLanguages } from "./preferred-languages";

const KEY = "korvane.direction";

const ofDevice = () => (preferredLanguages()[0] === "ar" ? "rtl" : "ltr");

// Browsers don't store a direction, so this device item does. Until a language has been chosen, the device's own
// decides, as on a phone.
export const isRtlLayout: boolean = (readDeviceItem(KEY) ?? ofDevice()) === "rtl";

export const ALIGN_TO_START: "left" | "right" = isRtlLayout ? "right" : "left";

// The browser does as Android does; global.css keeps the text on the side where lines begin.
export const TEXT_DIRECTION: { writingDirection: "rtl" } | undefined = undefined;
export const FIGURE_DIRECTION: { writingDirection: "ltr" } | undefined = undefined;

if (typeof document !== "undefined") document.documentElement.dir = isRtlLayout ? "rtl" : "ltr";

export function setNextDirection(rightToLeft: boolean): void {
  writeDeviceItem(KEY, rightToLeft ? "rtl" : "ltr");
}
