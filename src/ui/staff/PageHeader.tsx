import type { ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { IconButton } from "../IconButton";
import { Text } from "../Text";
import { isOneWord } from "../text-of";

export interface PageHeaderProps {
  title?: string;
  subtitle?: string;
  action?: ReactNode;
  onBack?: () => void;
}

export function PageHeader({ title, subtitle, action, onBack }: PageHeaderProps) {
  const { t } = useI18n();
  if (!title && !subtitle && !action) return null;
  return (
    <View className="min-w-0 gap-12">
      {title || onBack ? (
        <View className="flex-row items-center gap-10">
          {onBack ? (
            <IconButton
              n="ph-arrow-left"
              s={20}
              size={44}
              mirrorInRtl
              className="bg-m-action"
              iconClassName="text-m-text"
              accessibilityLabel={t("app.sheet.back")}
              onPress={onBack}
            />
          ) : null}
          {title ? (
            <Text
              accessibilityRole="header"
              numberOfLines={2}
              adjustsFontSizeToFit={isOneWord(title)}
              className="min-w-0 flex-1 font-semibold text-22 text-m-text"
              style={{ letterSpacing: -0.5 }}
            >
              {title}
            </Text>
          ) : null}
        </View>
      ) : null}
      {subtitle ? (
        <Text numberOfLines={3} className="text-14 text-m-muted">
          {subtitle}
        </Text>
      ) : null}
      {action ? <View className="self-stretch">{action}</View> : null}
    </View>
  );
}
