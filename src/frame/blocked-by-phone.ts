import { translateOutsideReact } from "@/i18n/locale";
import { canOpenAppSettings, openAppSettings } from "@/platform/app-settings";
import { notice } from "@/platform/notice";

const LONG_ENOUGH_TO_DECIDE_MS = 8000;

/** Somebody wants what they have once refused the app for good: only the phone's settings help, and this leads there. */
export function tellBlocked(what: "camera" | "microphone"): void {
  notice.warning(translateOutsideReact(`app.blocked.${what}`), {
    duration: LONG_ENOUGH_TO_DECIDE_MS,
    action: canOpenAppSettings
      ? { label: translateOutsideReact("app.blocked.openSettings"), onClick: openAppSettings }
      : undefined,
  });
}
