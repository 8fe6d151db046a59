import type { ReactNode } from "react";
import { ScrollView, View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { cn, ownRadius } from "./cn";
import { NativePage } from "./NativePage";
import { PartBoundary } from "./PartBoundary";
import { Scrim } from "./Scrim";
import { SHADOWS } from "./shadows";
import { Text } from "./Text";

export interface DialogProps {
  open: boolean;
  onClose?: () => void;
  title?: string;
  /** For a screen reader, where the dialog brings a title of its own. */
  name?: string;
  /** The buttons at the end. */
  actions?: ReactNode;
  className?: string;
  /** Whether a tap beside the dialog and the back key close it. */
  dismissable?: boolean;
  children?: ReactNode;
}

const CARD = "w-full max-w-440 shrink bg-surface-card p-24";
// Fields and quiet buttons stand out from the card, as they do in sheets.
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
  children,
}: DialogProps) {
  const close = dismissable ? onClose : undefined;
  return (
    <NativePage open={open} name={name} animation="fade" onBack={close}>
      <Scrim className="bg-scrim-strong" onPress={close} />
      <KeyboardAvoidingView behavior="padding" pointerEvents="box-none" style={{ flex: 1 }}>
        <View pointerEvents="box-none" className="flex-1 items-center justify-center px-24 py-40">
          <View
            className={cn(ownRadius("rounded-20", className), CARD, DARK_CARD, className)}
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
              <PartBoundary>{children}</PartBoundary>
            </ScrollView>
            {actions ? (
              <View className="mt-20 flex-row flex-wrap items-center justify-end gap-8">{actions}</View>
            ) : null}
          </View>
        </View>
      </KeyboardAvoidingView>
    </NativePage>
  );
}
