import type { ReactNode } from "react";
import { View } from "react-native";
import { IconButton } from "@/ui/IconButton";
import { useNoticeInsets } from "@/ui/notices/notice-insets";

const MARGIN = 8;
const BUTTON = 44;

interface ThreadBarProps {
  backLabel: string;
  onBack: () => void;
  children: ReactNode;
}

/** The header of a conversation, with a back button. */
export function ThreadBar({ backLabel, onBack, children }: ThreadBarProps) {
  // The actions are at the end.
  useNoticeInsets({ start: MARGIN + BUTTON, end: MARGIN + BUTTON });
  return (
    <View className="min-h-64 flex-row items-center gap-8 border-m-divider border-b px-8">
      <IconButton
        n="ph-arrow-left"
        mirrorInRtl
        size={BUTTON}
        iconClassName="text-ink"
        accessibilityLabel={backLabel}
        onPress={onBack}
      />
      {children}
    </View>
  );
}
