import { preferredLanguages } from "./preferred-languages";
import { readDeviceItem, writeDeviceItem } from "./storage";

const KEY = "korvane.direction";

const ofDevice = () => (preferredLanguages()[0] === "ar" ? "rtl" : "ltr");

// The browser keeps no direction between two loads of a page, so the device item plays the phone's part. Before
// anybody has chosen a language, a phone goes by its own.
export const startedRightToLeft: boolean = (readDeviceItem(KEY) ?? ofDevice()) === "rtl";

export const ALIGN_TO_START: "left" | "right" = startedRightToLeft ? "right" : "left";

// The browser does as Android does; global.css keeps the text on the side where lines begin.
export const TEXT_DIRECTION: { writingDirection: "rtl" } | undefined = undefined;
export const FIGURE_DIRECTION: { writingDirection: "ltr" } | undefined = undefined;

if (typeof document !== "undefined") document.documentElement.dir = startedRightToLeft ? "rtl" : "ltr";

export function setNextDirection(rightToLeft: boolean): void {
  writeDeviceItem(KEY, rightToLeft ? "rtl" : "ltr");
}
