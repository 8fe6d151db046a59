import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/Text";
import { useAdminHeaderState, useAdminImmersiveState, useAdminSubpageState } from "./header-slots";

interface HeadingProps {
  /** The default heading, if the screen sets none. */
  currentLabel: TextKey;
  compact?: boolean;
}

/** The heading of a page. */
export function BoardMeta({ currentLabel, compact = false }: HeadingProps) {
  const { t } = useI18n();
  const header = useAdminHeaderState();
  const isImmersive = useAdminImmersiveState();
  const subpage = useAdminSubpageState();
  if (isImmersive || subpage) return null;
  return (
    <View className="gap-2">
      <Text
        accessibilityRole="header"
        className={cn("font-bold", compact ? "text-26" : "text-32")}
        style={{ letterSpacing: -0.9 }}
      >
        {header?.title ?? t(currentLabel)}
        {header?.username ? (
          <Text tone="secondary" className="font-normal text-16">{`  @${header.username}`}</Text>
        ) : null}
      </Text>
      {header?.subtitle ? (
        <Text tone="secondary" className="text-14">
          {header.subtitle}
        </Text>
      ) : null}
    </View>
  );
}

/** The same over a screen that fills the frame. */
export function FillHeading({ currentLabel }: HeadingProps) {
  const isImmersive = useAdminImmersiveState();
  const subpage = useAdminSubpageState();
  if (isImmersive || subpage) return null;
  return (
    <View className="px-16 pt-4 pb-10">
      <BoardMeta currentLabel={currentLabel} compact />
    </View>
  );
}
