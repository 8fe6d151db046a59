export interface NoticeOptions {
  /** A second, smaller text under the message. */
  description?: string;
  /** Offered once: the notice goes, then this runs. */
  action?: { label: string; onClick: () => void };
  /** How long the notice stays, in milliseconds. */
  duration?: number;
  id?: string;
  /** Says only what an Undo has done: left out while another Undo lies beneath, which somebody may want next. */
  yieldsToUndo?: boolean;
}

type Show = (message: string, options?: NoticeOptions) => string | number | undefined;
export type NoticeKind = "success" | "error" | "warning" | "info";
export type NoticePresenter = Partial<Readonly<Record<NoticeKind, Show> & { dismiss: () => void }>>;

let presenter: NoticePresenter = {};

/** The app's toaster registers itself here when its file loads. */
export function setNoticePresenter(next: NoticePresenter): void {
  presenter = next;
}

/** Short messages from code that isn't a screen. What comes before there is a toaster is dropped. */
export const notice = {
  success: (message: string, options?: NoticeOptions) => presenter.success?.(message, options),
  error: (message: string, options?: NoticeOptions) => presenter.error?.(message, options),
  warning: (message: string, options?: NoticeOptions) => presenter.warning?.(message, options),
  info: (message: string, options?: NoticeOptions) => presenter.info?.(message, options),
  /** Takes all of them away. */
  clear: () => presenter.dismiss?.(),
};
