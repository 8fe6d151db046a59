import type { ReactNode } from "react";
import { Appearance } from "react-native";
import { toast as presenter } from "sonner-native";
import { type NoticeKind, setNoticePresenter } from "@/platform/notice";
import { CARD_RADIUS, NATIVE_THEMED } from "../theme/palettes";
import type { Scheme } from "../theme/tokens";
import { NoticeActionLabel } from "./NoticeActionLabel";
import { NoticeIcon } from "./NoticeIcon";

type PresenterOptions = NonNullable<Parameters<typeof presenter.success>[1]>;

export interface ToastAction {
  label: string;
  onClick: () => void;
}

export interface ToastOptions extends Omit<PresenterOptions, "action"> {
  /** Offered once. An element is drawn as it stands. */
  action?: ToastAction | ReactNode;
}

let colorScheme: Scheme | null = null;
let numbered = 0;

/** Notices follow the scheme of the app, which the user may have chosen against the phone's. */
export function setToastColorScheme(scheme: unknown): void {
  colorScheme = scheme === "light" || scheme === "dark" ? scheme : null;
}

const currentScheme = (): Scheme =>
  colorScheme ?? (Appearance.getColorScheme() === "dark" ? "dark" : "light");

const isAction = (action: ToastOptions["action"]): action is ToastAction =>
  typeof action === "object" &&
  action !== null &&
  "onClick" in action &&
  typeof action.onClick === "function" &&
  action.label !== undefined;

const ON_ONE_LINE = {
  textContainer: { flexDirection: "row", alignItems: "center", gap: 12 },
  buttons: { marginTop: 0 },
} as const;

// With the pill a notice stays as high as one without.
const AS_HIGH_AS_A_LINE = { paddingVertical: 8 };

function themed(kind: NoticeKind, options: ToastOptions): PresenterOptions {
  const palette = NATIVE_THEMED[currentScheme()];
  const ink = palette[`notice-${kind}-ink`];
  const id = options.id ?? `notice-${++numbered}`;
  const { action, description, style, styles } = options;

  let isDone = false;
  const runAction = (onClick: () => void) => () => {
    if (isDone) return;
    isDone = true;
    presenter.dismiss(id);
    onClick();
  };
  const run = isAction(action) ? runAction(action.onClick) : undefined;
  const pill =
    isAction(action) && run ? (
      <NoticeActionLabel
        label={String(action.label)}
        fill={ink}
        ink={palette[`notice-${kind}`]}
        onPress={run}
      />
    ) : (
      action
    );
  const compact = Boolean(action) && !description;

  return {
    icon: <NoticeIcon kind={kind} color={ink} />,
    // A notice that replaces another of its id would otherwise keep what the other had and this one hasn't.
    description: undefined,
    onPress: undefined,
    ...options,
    id,
    action: pill,
    style: {
      backgroundColor: palette["surface-card"],
      borderWidth: 1,
      borderColor: palette.separator,
      borderRadius: CARD_RADIUS,
      ...(compact && AS_HIGH_AS_A_LINE),
      ...style,
    },
    styles: {
      ...(compact && ON_ONE_LINE),
      ...styles,
      title: { color: ink, ...(compact && { flex: 1 }), ...styles?.title },
      description: { color: ink, ...styles?.description },
    },
  };
}

const show =
  (kind: NoticeKind) =>
  (message: string, options: ToastOptions = {}) =>
    presenter[kind](message, themed(kind, options));

/** Short notices at the top of the screen: what was done, what failed, and the way back. */
export const toast = Object.assign(
  (message: string, options?: PresenterOptions) => presenter(message, options),
  {
    success: show("success"),
    error: show("error"),
    warning: show("warning"),
    info: show("info"),
    loading: presenter.loading,
    promise: presenter.promise,
    custom: presenter.custom,
    dismiss: presenter.dismiss,
    wiggle: presenter.wiggle,
  },
);

setNoticePresenter(toast);
