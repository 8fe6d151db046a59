import { router } from "expo-router";
import type { ReactNode } from "react";
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Card } from "../Card";
import { CardContent } from "../CardContent";
import { Icon } from "../Icon";
import { IconButton } from "../IconButton";
import { Pressable } from "../Pressable";
import { SectionHeader } from "../SectionHeader";
import { Switch } from "../Switch";
import { LocaleSwitcher } from "../sign-in/LocaleSwitcher";
import { Text } from "../Text";
import { useAppTheme } from "../theme/ThemeProvider";

interface GalleryFrameProps {
  title: string;
  showBack?: boolean;
  children: ReactNode;
}

/** A page of the gallery, with switches for language and scheme. */
export function GalleryFrame({ title, showBack = true, children }: GalleryFrameProps) {
  const { top, bottom } = useSafeAreaInsets();
  const { isDark, setMode } = useAppTheme();
  return (
    <View className="flex-1 bg-m-bg" style={{ paddingTop: top }}>
      <View className="flex-row items-center gap-8 border-m-text/10 border-b px-12 py-8">
        {showBack ? (
          <IconButton
            glyph="ChevronLeftOutlined"
            mirrorInRtl
            accessibilityLabel="Back"
            iconClassName="text-m-text"
            onPress={() => router.back()}
          />
        ) : null}
        <Text variant="h6" className="flex-1 text-18">
          {title}
        </Text>
        <LocaleSwitcher />
        <Text variant="caption">Dark</Text>
        <Switch
          accessibilityLabel="Dark mode"
          checked={isDark}
          onChange={(dark) => setMode(dark ? "dark" : "light")}
        />
      </View>
      <ScrollView
        className="flex-1"
        contentContainerClassName="gap-24 p-16"
        contentContainerStyle={{ paddingBottom: bottom + 32 }}
      >
        {children}
      </ScrollView>
    </View>
  );
}

export const GallerySection = ({ title, children }: { title: string; children: ReactNode }) => (
  <View className="gap-8">
    <SectionHeader title={title} />
    <Card>
      <CardContent className="gap-12">{children}</CardContent>
    </Card>
  </View>
);

interface ListItemLinkProps {
  title: string;
  subtitle: string;
  onPress: () => void;
}

export const ListItemLink = ({ title, subtitle, onPress }: ListItemLinkProps) => (
  <Pressable onPress={onPress} className="flex-row items-center gap-12 py-8">
    <View className="flex-1">
      <Text variant="subtitle1">{title}</Text>
      <Text variant="body2" tone="secondary">
        {subtitle}
      </Text>
    </View>
    <Icon n="ph-caret-right" s={16} className="text-m-muted" mirrorInRtl />
  </Pressable>
);
