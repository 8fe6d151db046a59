import type { ReactNode } from "react";
import { ScrollView, View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { AppModal } from "./AppModal";
import { cn, defaultRadius } from "./cn";
import { ErrorBoundary } from "./ErrorBoundary";
import { lockedWhile } from "./locked-while";
import { Scrim } from "./Scrim";
import { SHADOWS } from "./shadows";
import { Text } from "./Text";

export interface DialogProps {
  open: boolean;
  onClose?: () => void;
  title?: string;
  /** The name for screen readers, if the content has a title of its own. */
  name?: string;
  /** The buttons at the end. */
  actions?: ReactNode;
  className?: string;
  /** Whether a tap beside the dialog and the back key close it. */
  dismissable?: boolean;
  /** A save is in flight: the content takes no edits, which would come too late. */
  isSaving?: boolean;
  children?: ReactNode;
}

const CARD = "w-full max-w-440 shrink bg-surface-card p-24";
// In the dark scheme a border sets the card apart. A raised background would hide fields and quiet buttons, which have
// the same colour.
const DARK_CARD = "dark:border dark:border-m-text/10";

/** A message or a small form in the middle of the screen. */
export function Dialog({
  open,
  onClose,
  title,
  name = title,
  actions,
  className,
  dismissable = true,
  isSaving = false,
  children,
}: DialogProps) {
  const close = dismissable ? onClose : undefined;
  return (
    <AppModal open={open} name={name} animation="fade" onBack={close}>
      <Scrim className="bg-scrim-strong" onPress={close} />
      <KeyboardAvoidingView behavior="padding" pointerEvents="box-none" style={{ flex: 1 }}>
        <View pointerEvents="box-none" className="flex-1 items-center justify-center px-24 py-40">
          <View
            className={cn(defaultRadius("rounded-20", className), CARD, DARK_CARD, className)}
            style={SHADOWS.md}
          >
            {title ? (
              <Text variant="h6" accessibilityRole="header" className="mb-12 text-20">
                {title}
              </Text>
            ) : null}
            <ScrollView
              className="-m-4 shrink grow-0"
              contentContainerClassName="p-4"
              keyboardShouldPersistTaps="handled"
            >
              <View {...lockedWhile(isSaving)}>
                <ErrorBoundary>{children}</ErrorBoundary>
              </View>
            </ScrollView>
            {actions ? (
              <View className="mt-20 flex-row flex-wrap items-center justify-end gap-8">{actions}</View>
            ) : null}
          </View>
        </View>
      </KeyboardAvoidingView>
    </AppModal>
  );
}
