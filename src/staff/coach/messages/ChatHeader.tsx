import { View } from "react-native";
import { HeaderOfflineBadge } from "@/frame/page/OfflineBanner";
import { useI18n } from "@/i18n/provider";
import { ThreadBar } from "@/messages/ThreadBar";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { IconButton } from "@/ui/IconButton";
import { Text } from "@/ui/Text";
import { InitialsAvatar } from "../../chat/InitialsAvatar";

const TO_START = { textAlign: ALIGN_TO_START };

interface ChatHeaderProps {
  name: string;
  email: string | null | undefined;
  onBack: () => void;
  /** Without it there is nothing to clear. */
  onClear?: () => void;
}

export function ChatHeader({ name, email, onBack, onClear }: ChatHeaderProps) {
  const { t } = useI18n();
  return (
    <ThreadBar backLabel={t("adminx.backToClients")} onBack={onBack}>
      <InitialsAvatar name={name} />
      <View className="min-w-0 flex-1">
        <Text accessibilityRole="header" staysOneLine className="font-bold text-16" style={TO_START}>
          {name}
        </Text>
        {email ? (
          <Text tone="inherit" staysOneLine className="text-12 text-brand-text">
            {email}
          </Text>
        ) : null}
      </View>
      <HeaderOfflineBadge />
      {onClear ? (
        <IconButton
          n="ph-trash"
          size={44}
          iconClassName="text-m-error"
          accessibilityLabel={t("chat.clearChat")}
          onPress={onClear}
        />
      ) : null}
    </ThreadBar>
  );
}
