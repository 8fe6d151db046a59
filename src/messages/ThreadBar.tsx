import type { ReactNode } from "react";
import { View } from "react-native";
import { IconButton } from "@/ui/IconButton";
import { useHeadSides } from "@/ui/notices/head-sides";

const MARGIN = 8;
const BUTTON = 44;

interface ThreadBarProps {
  backLabel: string;
  onBack: () => void;
  children: ReactNode;
}

/** Stands over a conversation and leads back from it. */
export function ThreadBar({ backLabel, onBack, children }: ThreadBarProps) {
  // What is to be done about the conversation stands at the end.
  useHeadSides({ start: MARGIN + BUTTON, end: MARGIN + BUTTON });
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
