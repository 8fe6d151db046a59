import { router, useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { View } from "react-native";
import type { ClientTab } from "@/data/device/role-destinations";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";
import { DisplayText } from "@/ui/forms/DisplayText";
import { IconButton } from "@/ui/IconButton";
import { useNoticeInsets } from "@/ui/notices/notice-insets";
import { Text } from "@/ui/Text";
import { arabicLineHeight } from "@/ui/theme/type-scale";
import { useShellFacts } from "../shell-context";
import { AvatarMenu } from "./AvatarMenu";
import { headerDate } from "./header-date";

const LATIN = { fontSize: 22, lineHeight: 28, letterSpacing: 1.32 };
const ARABIC = { fontSize: 22, lineHeight: arabicLineHeight(22) };
const SMALL_AVATAR = 34;
const MARGIN = 20;

function DateLine() {
  const { locale } = useI18n();
  const day = useToday();
  return (
    <Text tone="secondary" numberOfLines={1} className="font-medium text-12">
      {headerDate(day, locale)}
    </Text>
  );
}

function Title({ children }: { children: string }) {
  return (
    <Text
      accessibilityRole="header"
      numberOfLines={1}
      className="font-extrabold text-22"
      style={{ letterSpacing: -0.44 }}
    >
      {children}
    </Text>
  );
}

/** A tab's header, with its title and the user's menu. */
export function AppNavbar({ tabId }: { tabId: ClientTab }) {
  const { t } = useI18n();
  const { shellTitleFor, activeTab } = useShellFacts();
  const { view } = useLocalSearchParams<{ view?: string }>();
  const isSettings = tabId === "more" && view === "settings";
  const [endWidth, setEndWidth] = useState(0);
  useNoticeInsets({ start: 0, end: MARGIN + endWidth }, activeTab === tabId);
  const hasDisplayTitle = tabId === "train" || tabId === "nutrition";

  return (
    <View className="min-h-64 flex-row items-center gap-10 px-20 pt-4">
      <View className="min-w-0 flex-1">
        {tabId === "day" ? <DateLine /> : null}
        {hasDisplayTitle ? (
          <DisplayText
            accessibilityRole="header"
            numberOfLines={1}
            latinStyle={LATIN}
            arabicStyle={ARABIC}
            arabicWeight={700}
            className="text-ink"
          >
            {t(`app.${tabId}.header`)}
          </DisplayText>
        ) : (
          <Title>{isSettings ? t("app.more.views.settings") : shellTitleFor(tabId)}</Title>
        )}
      </View>
      <View onLayout={({ nativeEvent }) => setEndWidth(nativeEvent.layout.width)}>
        {isSettings ? (
          <IconButton
            n="ph-x"
            s={20}
            size={42}
            className="bg-m-primary active:bg-m-primary-dark"
            iconClassName="text-m-on-primary"
            accessibilityLabel={t("common.close")}
            onPress={() => router.setParams({ view: undefined })}
          />
        ) : (
          <AvatarMenu avatarSize={hasDisplayTitle ? SMALL_AVATAR : undefined} />
        )}
      </View>
    </View>
  );
}
