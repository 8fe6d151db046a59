import type { lazyPart } from "@/frame/lazy";
import type { TextKey } from "@/i18n/translate";
import type { IconName } from "@/ui/icon-names";

export interface SettingsPageProps {
  /** Closes the page. */
  onDone: () => void;
}

/** A row of the settings, and the page that it opens. */
export interface AdminSettingsPage {
  /** In the URL while the page is open. */
  id: string;
  /** Names the row and heads the page. */
  label: TextKey;
  icon?: IconName;
  hint?: TextKey;
  /** What is set now. */
  value?: string;
  /** What a tap does in place of opening the page. A link still opens it. */
  onPress?: () => void;
  /**
   * `lazyPart(async () => (await import("./AvailabilityPage")).AvailabilityPage)`. It returns its sections side by
   * side.
   */
  page?: ReturnType<typeof lazyPart<SettingsPageProps>>;
}
