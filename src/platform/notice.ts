export interface NoticeOptions {
  /** A second, smaller text under the message. */
  description?: string;
  /** Offered once: the notice goes, then this runs. */
  action?: { label: string; onClick: () => void };
  /** How long the notice stays, in milliseconds. */
  duration?: number;
  id?: string;
  /** Only confirms an Undo. Left out while another notice offers an Undo, which the user may want next. */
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

/** Shows short messages from code outside screens. Without a registered toaster they are dropped. */
export const notice = {
  success: (message: string, options?: NoticeOptions) => presenter.success?.(message, options),
  error: (message: string, options?: NoticeOptions) => presenter.error?.(message, options),
  warning: (message: string, options?: NoticeOptions) => presenter.warning?.(message, options),
  info: (message: string, options?: NoticeOptions) => presenter.info?.(message, options),
  /** Dismisses all of them. */
  clear: () => presenter.dismiss?.(),
};
