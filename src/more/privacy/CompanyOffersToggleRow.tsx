import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { unwrap } from "@/domain/replies";
import { useCompanyOffersConsent, useSetCompanyOffersConsent } from "@/hooks/account";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { toast } from "@/ui/notices/toast";
import { Switch } from "@/ui/Switch";
import { Text } from "@/ui/Text";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { RowDivider } from "../RowDivider";

/** The consent to a company's offers. Not optimistic: the switch turns after the server's response. */
export function CompanyOffersToggleRow() {
  const { t } = useI18n();
  const consent = unwrap(useCompanyOffersConsent().data);
  const save = useSetCompanyOffersConsent({
    onError: (error) => toast.error(failureText(error, t("app.more.companyOffers.saveFailed"))),
  });
  // On a first start this row appears late, and moves the rows below it: a tap on "Help" must not become a consent.
  const touches = usePointerEventsOnceSeen(consent?.company ? "here" : "");
  if (!consent?.company) return null;

  const accepted = consent.accepted === true;
  const company = consent.company.name ?? "";
  const label = t("app.more.companyOffers.label", { company });
  return (
    <>
      <RowDivider />
      <View pointerEvents={touches} className="min-h-52 flex-row items-center gap-8 px-16 py-10">
        <View className="w-36">
          <Icon n="ph-megaphone" s={20} className="text-brand-text" />
        </View>
        <View className="min-w-0 flex-1 gap-2">
          <Text className="font-medium text-15">{label}</Text>
          <Text tone="secondary" className="text-13">
            {t("app.more.companyOffers.description", { company })}
          </Text>
        </View>
        <Switch
          checked={accepted}
          disabled={save.isPending}
          accessibilityLabel={label}
          onChange={() => save.mutate({ accepted: !accepted, source: "settings" })}
        />
      </View>
    </>
  );
}
