import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { PressWithinGestures } from "@/platform/touch/press-within-gestures";
import { IconButton } from "@/ui/IconButton";
import { Pressable } from "@/ui/Pressable";
import { overlayShadow } from "@/ui/shadows";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { UserAvatar } from "@/ui/UserAvatar";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";

export interface IncomingMessage {
  name: string;
  image: string | null | undefined;
  preview: string;
}

interface MessageCardProps extends IncomingMessage {
  onOpen: () => void;
  onDismiss: () => void;
}

/** The notice for a new message. It is rendered among the notices, where a screen's contexts aren't available. */
export function MessageCard({ name, image, preview, onOpen, onDismiss }: MessageCardProps) {
  const { t } = useI18n();
  const isDark = useIsDark();
  return (
    <View
      accessibilityLiveRegion="polite"
      className="rounded-20 border border-m-divider bg-surface-card py-6 ps-12 pe-8"
      style={overlayShadow(isDark)}
    >
      <View pointerEvents={usePointerEventsOnceSeen()} className="flex-row items-center gap-8">
        <PressWithinGestures onPress={onOpen}>
          <Pressable
            onPress={onOpen}
            accessibilityLabel={t("app.messages.banner.open", { name })}
            accessibilityValue={spokenValue(preview)}
            className="min-w-0 flex-1 flex-row items-center gap-12"
          >
            <UserAvatar name={name} imageUrl={image} size={40} />
            <View className="min-w-0 flex-1">
              <Text numberOfLines={1} className="font-bold text-15">
                {name}
              </Text>
              <Text tone="secondary" numberOfLines={1} className="text-14">
                {preview}
              </Text>
            </View>
          </Pressable>
        </PressWithinGestures>
        <PressWithinGestures onPress={onDismiss}>
          <IconButton
            n="ph-x"
            s={16}
            size={32}
            isAlone
            accessibilityLabel={t("app.messages.banner.dismiss")}
            onPress={onDismiss}
          />
        </PressWithinGestures>
      </View>
    </View>
  );
}
