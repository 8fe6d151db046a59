import { useEffect, useState } from "react";
import { ScrollView, View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { copyText } from "@/platform/clipboard";
import { openInAppBrowser } from "@/platform/in-app-browser";
import { API_ORIGIN } from "@/platform/server-origin";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import { Paper } from "@/ui/Paper";
import { Text } from "@/ui/Text";

const COPIED_MS = 2000;

function CopyButton() {
  const { t } = useI18n();
  const [copied, setCopied] = useState(false);
  useEffect(() => {
    if (!copied) return;
    const end = setTimeout(() => setCopied(false), COPIED_MS);
    return () => clearTimeout(end);
  }, [copied]);

  return (
    <Button
      variant="outlined"
      fullWidth
      startIcon={<Icon glyph={copied ? "Check" : "ContentCopy"} s={20} />}
      onPress={async () => setCopied(await copyText(API_ORIGIN))}
    >
      {t(copied ? "auth.webWorkspaceCopied" : "auth.webWorkspaceCopy")}
    </Button>
  );
}

/** For users whose role has no workspace in the app. */
export function WebWorkspaceScreen({ onSignOut }: { onSignOut?: () => void }) {
  const { t } = useI18n();
  return (
    <ScrollView className="bg-m-bg" contentContainerClassName="grow items-center justify-center p-24">
      <Paper className="w-full max-w-402 items-center gap-16 p-24">
        <View className="h-64 w-64 items-center justify-center rounded-full bg-m-primary-light">
          <Icon glyph="Public" s={35} className="text-brand-text" />
        </View>
        <Text variant="h2" accessibilityRole="header" className="text-center">
          {t("auth.webWorkspaceTitle")}
        </Text>
        <Text tone="secondary" className="text-center">
          {t("auth.webWorkspaceMessage")}
        </Text>
        <Text tone="brand" selectable className="text-center font-semibold">
          {API_ORIGIN.replace(/^https?:\/\//, "")}
        </Text>
        <Button
          variant="contained"
          fullWidth
          startIcon={<Icon glyph="OpenInNew" s={20} />}
          onPress={() => openInAppBrowser(API_ORIGIN)}
        >
          {t("mobile.openWeb")}
        </Button>
        <CopyButton />
        {onSignOut ? (
          <Button fullWidth onPress={onSignOut}>
            {t("auth.webWorkspaceSignOut")}
          </Button>
        ) : null}
      </Paper>
    </ScrollView>
  );
}
