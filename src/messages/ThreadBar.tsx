import type { ReactNode } from "react";
import { View } from "react-native";
import { IconButton } from "@/ui/IconButton";

interface ThreadBarProps {
  backLabel: string;
  onBack: () => void;
  children: ReactNode;
}

/** Stands over a conversation and leads back from it. */
export const ThreadBar = ({ backLabel, onBack, children }: ThreadBarProps) => (
  <View className="min-h-64 flex-row items-center gap-8 border-m-divider border-b px-8">
    <IconButton
      n="ph-arrow-left"
      mirrorInRtl
      size={44}
      iconClassName="text-ink"
      accessibilityLabel={backLabel}
      onPress={onBack}
    />
    {children}
  </View>
);
