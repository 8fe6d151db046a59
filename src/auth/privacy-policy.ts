import type { LanguageCode } from "@/i18n/translate";
import { openInAppBrowser } from "@/platform/in-app-browser";
import { API_ORIGIN } from "@/platform/server-origin";

export const openPrivacyPolicy = (language: LanguageCode): void =>
  openInAppBrowser(`${API_ORIGIN}/privacy?lang=${encodeURIComponent(language)}&source=app`);
