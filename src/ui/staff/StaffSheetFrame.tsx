import type { ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { IconButton } from "../IconButton";
import { useLeave, useUnsaved } from "../leaving/leave-guard";
import { lockedWhile } from "../locked-while";
import { SheetScroll } from "../sheet/SheetScroll";
import { Text } from "../Text";
import { Divider } from "./Divider";
import { arrangeFooter } from "./footer-buttons";

export interface StaffSheetFrameProps {
  title?: string;
  description?: string;
  onClose?: () => void;
  /** The sheet is working: its close button is disabled, too. */
  locked?: boolean;
  /** A save is in flight: the sheet may be closed, but takes no edits, which would come too late. */
  isSaving?: boolean;
  /** The sheet has unsaved input: leaving it asks first. */
  isUnsaved?: boolean;
  footer?: ReactNode;
  /** The body fills the available height and handles scrolling itself. */
  bodyFill?: boolean;
  /** The distance of a focused field from the keyboard, which leaves room for search results below the field. */
  bottomOffset?: number;
  children?: ReactNode;
}

function SheetTitle({ title, description, onClose, locked }: StaffSheetFrameProps) {
  const { t } = useI18n();
  const leave = useLeave();
  return (
    <View className="flex-row items-start gap-12 pb-12">
      <View className="min-w-0 flex-1">
        <Text
          accessibilityRole="header"
          className="font-semibold text-20 text-m-text"
          style={{ letterSpacing: -0.4 }}
        >
          {title}
        </Text>
        {description ? <Text className="mt-4 text-13 text-m-muted">{description}</Text> : null}
      </View>
      <IconButton
        n="ph-x"
        s={18}
        size={40}
        className="bg-m-action"
        iconClassName="text-m-text"
        accessibilityLabel={t("common.close")}
        disabled={locked}
        onPress={() => leave(() => onClose?.())}
      />
    </View>
  );
}

/** The layout of a staff sheet: title and buttons stay in view, the body between them scrolls. */
export function StaffSheetFrame({
  footer,
  bodyFill = false,
  bottomOffset,
  isUnsaved = false,
  isSaving = false,
  children,
  ...head
}: StaffSheetFrameProps) {
  useUnsaved(isUnsaved);
  const body = lockedWhile(isSaving);
  return (
    <>
      <SheetTitle {...head} />
      <Divider />
      {bodyFill ? (
        <View {...body} className="min-h-0 flex-1 gap-12 py-14">
          {children}
        </View>
      ) : (
        <SheetScroll className="flex-1" contentContainerClassName="py-14" bottomOffset={bottomOffset}>
          <View {...body} className="gap-12">
            {children}
          </View>
        </SheetScroll>
      )}
      {footer ? (
        <>
          <Divider />
          <View className="gap-10 pt-12 pb-8">{arrangeFooter(footer)}</View>
        </>
      ) : null}
    </>
  );
}
