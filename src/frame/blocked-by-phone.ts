import { translateOutsideReact } from "@/i18n/locale";
import { canOpenAppSettings, openAppSettings } from "@/platform/app-settings";
import { notice } from "@/platform/notice";

const LONG_ENOUGH_TO_DECIDE_MS = 8000;

/** For a permission that the user has denied for good: says that only the phone's settings help, and links to them. */
export function tellBlocked(what: "camera" | "microphone"): void {
  notice.warning(translateOutsideReact(`app.blocked.${what}`), {
    duration: LONG_ENOUGH_TO_DECIDE_MS,
    action: canOpenAppSettings
      ? { label: translateOutsideReact("app.blocked.openSettings"), onClick: openAppSettings }
      : undefined,
  });
}
