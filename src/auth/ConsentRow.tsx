import { useI18n } from "@/i18n/provider";
import { Checkbox } from "@/ui/Checkbox";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { openPrivacyPolicy } from "./privacy-policy";

interface ConsentRowProps {
  accepted: boolean;
  onChange: (accepted: boolean) => void;
}

/** The whole row toggles the box, except for the link to the policy. */
export function ConsentRow({ accepted, onChange }: ConsentRowProps) {
  const { t, locale } = useI18n();
  return (
    <Pressable
      pressScale="none"
      accessibilityRole="checkbox"
      accessibilityState={{ checked: accepted }}
      onPress={() => onChange(!accepted)}
      className="min-h-44 flex-row items-center gap-10"
      testID="accept-privacy"
    >
      <Checkbox round checked={accepted} />
      <Text className="shrink text-14">
        {t("app.auth.privacyAcceptBefore")}{" "}
        <Text
          tone="brand"
          accessibilityRole="link"
          onPress={() => openPrivacyPolicy(locale)}
          className="font-semibold text-14"
        >
          {t("app.auth.privacyAcceptLink")}
        </Text>
      </Text>
    </Pressable>
  );
}
