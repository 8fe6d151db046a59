import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { unwrap } from "@/domain/replies";
import { useCompanyOffersConsent, useSetCompanyOffersConsent } from "@/hooks/account";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { toast } from "@/ui/notices/toast";

/** Ends a former company's offers, for someone who still gets them. */
export function StopOffersButton() {
  const { t } = useI18n();
  const consent = unwrap(useCompanyOffersConsent().data);
  const save = useSetCompanyOffersConsent({
    onSuccess: () => toast.success(t("app.more.companyOffers.stopped")),
    onError: (error) => toast.error(failureText(error, t("app.more.companyOffers.saveFailed"))),
  });
  if (!consent?.accepted) return null;
  const stop = () => save.mutate({ accepted: false, source: "offer" });
  return (
    <View className="items-start ps-20">
      <Button variant="outlined" size="small" disabled={save.isPending} onPress={stop}>
        {t("app.more.companyOffers.stop")}
      </Button>
    </View>
  );
}
