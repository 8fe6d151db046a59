import type { ReactNode } from "react";
import { Appearance, type StyleProp, type TextStyle, type ViewStyle } from "react-native";
import { toast as presenter } from "sonner-native";
import { accessibleTimeout } from "@/platform/accessibility/accessible-timeout";
import { type NoticeKind, type NoticeOptions, setNoticePresenter } from "@/platform/notice";
import { CARD_RADIUS, NATIVE_THEMED } from "../theme/palettes";
import type { Scheme } from "../theme/tokens";
import { Notice } from "./Notice";
import { NoticeActionLabel } from "./NoticeActionLabel";
import { NoticeIcon } from "./NoticeIcon";

type PresenterOptions = NonNullable<Parameters<typeof presenter.custom>[1]>;

export interface ToastAction {
  label: string;
  onClick: () => void;
}

export interface ToastOptions
  extends Omit<PresenterOptions, "action" | "style" | "styles" | "onDismiss" | "onAutoClose">,
    Pick<NoticeOptions, "yieldsToUndo"> {
  /** Runs once at most. An element is rendered as it is. */
  action?: ToastAction | ReactNode;
  /** Called when the notice has timed out or was dismissed, or after its action has been called. */
  onGone?: () => void;
  style?: StyleProp<ViewStyle>;
  styles?: { title?: StyleProp<TextStyle>; description?: StyleProp<TextStyle> };
}

const USUAL_MS = 4000;

let colorScheme: Scheme | null = null;
let lastNumber = 0;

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

type Id = string | number;

/** Current notices with an action, including those beneath others. */
const withAction = new Set<Id>();

/** All current notices, the newest last. */
const current = new Map<Id, NoticeKind>();

let failures = 0;

/** The number of error notices so far. */
export const failuresTold = (): number => failures;

/** Dismisses the tapped notice and all others, which would still cover the page. Only other errors stay, to be read. */
function dismissOnTap(tapped: Id): void {
  for (const [id, kind] of [...current]) if (id === tapped || kind !== "error") presenter.dismiss(id);
}

const show =
  (kind: NoticeKind) =>
  (message: string, options: ToastOptions = {}): Id | undefined => {
    const {
      action,
      description,
      icon,
      style,
      styles,
      yieldsToUndo,
      onGone,
      duration = USUAL_MS,
      ...rest
    } = options;
    if (yieldsToUndo && withAction.size > 0) return undefined;

    const palette = NATIVE_THEMED[currentScheme()];
    const ink = palette[`notice-${kind}-ink`];
    const id = options.id ?? `notice-${++lastNumber}`;
    // A repeated notice moves to the top.
    if (options.id !== undefined) presenter.dismiss(id);

    let isDone = false;
    const runAction = (onClick: () => void) => () => {
      if (isDone) return;
      isDone = true;
      presenter.dismiss(id);
      onClick();
      onGone?.();
    };
    if (isAction(action)) withAction.add(id);
    const pill = isAction(action) ? (
      <NoticeActionLabel
        label={String(action.label)}
        fill={ink}
        ink={palette[`notice-${kind}`]}
        onPress={runAction(action.onClick)}
      />
    ) : (
      action
    );
    const box = {
      backgroundColor: palette["surface-card"],
      borderWidth: 1,
      borderColor: palette.separator,
      borderRadius: CARD_RADIUS,
    };
    current.set(id, kind);
    if (kind === "error") failures += 1;
    const forget = () => {
      withAction.delete(id);
      current.delete(id);
      if (!isDone) onGone?.();
    };
    return presenter.custom(
      <Notice
        icon={icon ?? <NoticeIcon kind={kind} color={ink} />}
        message={message}
        description={description}
        action={pill}
        // Those with "Undo" appear while somebody goes on tapping, so they cover no more than the header.
        isWhole={kind === "error" || !pill}
        ink={ink}
        style={[box, style]}
        messageStyle={styles?.title}
        descriptionStyle={styles?.description}
        onDismiss={() => dismissOnTap(id)}
      />,
      {
        ...rest,
        id,
        duration: action ? accessibleTimeout(duration) : duration,
        onDismiss: forget,
        onAutoClose: forget,
      },
    );
  };

/** Toasts: short notices at the top of the screen, which may offer an action such as "Undo". */
export const toast = Object.assign(
  (message: string, options?: Parameters<typeof presenter>[1]) => presenter(message, options),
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
