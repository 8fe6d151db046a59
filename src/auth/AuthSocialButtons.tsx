import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { GoogleLogo } from "./GoogleLogo";
import { OrDivider } from "./OrDivider";

interface AuthSocialButtonsProps {
  onProvider?: (provider: "google") => void;
  loading: boolean;
  /** Shows the divider below the buttons instead of above. */
  dividerBelow?: boolean;
}

/** Buttons to sign in without a password. */
export function AuthSocialButtons({ onProvider, loading, dividerBelow = false }: AuthSocialButtonsProps) {
  const { t } = useI18n();
  return (
    <View className="gap-16">
      {dividerBelow ? null : <OrDivider />}
      <Button
        variant="outlined"
        color="inherit"
        fullWidth
        startIcon={<GoogleLogo />}
        disabled={loading}
        accessibilityLabel={t("app.auth.continueGoogle")}
        onPress={() => onProvider?.("google")}
        className="min-h-48 rounded-full"
      >
        Google
      </Button>
      {dividerBelow ? <OrDivider /> : null}
    </View>
  );
}
