import { View } from "react-native";
import type { CurrentUser } from "@/domain/records";
import { useI18n } from "@/i18n/provider";
import { Chip } from "@/ui/forms/Chip";
import { AuthShell } from "@/ui/sign-in/AuthShell";
import { BarPillButton } from "@/ui/sign-in/BarPillButton";
import { BrandBar } from "@/ui/sign-in/BrandBar";
import { Text } from "@/ui/Text";

/** Greets a new account, and shows the name that it signs in with. */
export function WelcomeScreen({ user, onDone }: { user: CurrentUser; onDone: () => void }) {
  const { t } = useI18n();
  const { username, email } = user;
  return (
    <AuthShell
      animateKey="welcome"
      footer={<BrandBar end={<BarPillButton onPress={onDone}>{t("app.auth.welcomeDone")}</BarPillButton>} />}
    >
      <View className="items-center gap-16">
        <Text variant="h1" accessibilityRole="header" className="text-center">
          {t("app.auth.welcomeTitle", { name: user.name ?? "" })}
        </Text>
        <Text tone="secondary">{t(username ? "app.auth.welcomeUsernameLabel" : "app.auth.email")}</Text>
        <Chip color="primary" className="self-center" label={username || email || ""} />
        {username ? (
          <Text tone="secondary" className="text-center">
            {t("app.auth.welcomeBody")}
          </Text>
        ) : null}
      </View>
    </AuthShell>
  );
}
