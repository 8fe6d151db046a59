import type { ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "../Button";
import { Sheet } from "./Sheet";
import { SheetHead } from "./SheetHead";

export interface FormSheetProps {
  /** Open if truthy, such as the record to edit. */
  open: unknown;
  onClose: () => void;
  title?: string;
  children?: ReactNode;
  primaryLabel: string;
  onPrimary: () => void;
  primaryDisabled?: boolean;
  /** The primary action is running: until it ends, the sheet is locked. */
  primaryLoading?: boolean;
  /** There is unsaved input: closing asks first. Forms for one or two values don't need that. */
  isUnsaved?: boolean;
  secondaryLabel?: string;
  /** In place of `onClose`. */
  onSecondary?: () => void;
}

/** A short form in a sheet. It stays open until its owner closes it. */
export function FormSheet({
  open,
  onClose,
  title,
  children,
  primaryLabel,
  onPrimary,
  primaryDisabled = false,
  primaryLoading = false,
  isUnsaved = false,
  secondaryLabel,
  onSecondary = onClose,
}: FormSheetProps) {
  const { t } = useI18n();
  return (
    <Sheet open={Boolean(open)} onClose={onClose} locked={primaryLoading}>
      <SheetHead title={title} onClose={onClose} isUnsaved={isUnsaved} disabled={primaryLoading} />
      {children}
      <View className="gap-8 pt-16">
        <Button
          variant="contained"
          size="large"
          fullWidth
          disabled={primaryDisabled}
          loading={primaryLoading}
          onPress={onPrimary}
        >
          {primaryLabel}
        </Button>
        <Button color="inherit" fullWidth disabled={primaryLoading} onPress={onSecondary}>
          {secondaryLabel ?? t("cancel")}
        </Button>
      </View>
    </Sheet>
  );
}
