import { View } from "react-native";
import { groupedIban } from "@/domain/bills";
import type { BankDetails } from "@/domain/records";
import { statsPayload } from "@/domain/replies";
import { useCoachBankDetails } from "@/hooks/billing";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { Paper } from "@/ui/Paper";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { BankDetailsEditor } from "./BankDetailsEditor";

/** The height with the button. It is reserved from the start, so that "New bill" below doesn't move. */
const ACCOUNT_HEIGHT = 112;

function Account({ accountHolder, iban, bic, bankName }: BankDetails) {
  const bank = [bic, bankName].filter(Boolean).join(" · ");
  return (
    <View className="gap-2">
      {accountHolder ? <Text className="text-14 text-m-text">{accountHolder}</Text> : null}
      <Text selectable className="font-semibold text-15 text-m-text">
        {`\u2066${groupedIban(iban ?? "")}\u2069`}
      </Text>
      {bank ? <Text className="text-13 text-m-muted">{bank}</Text> : null}
    </View>
  );
}

/** The account that clients pay to. It can be changed once it has been read, since it is saved as a whole. */
export function BankDetailsCard() {
  const { t } = useI18n();
  const query = useCoachBankDetails();
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ query });
  const details = statsPayload(query.data);
  const { isOpen: isEditing, open: edit, close: closeEditor } = useDisclosure();
  const { shown, opening } = useRetainedValue(isEditing);

  const content = () => {
    if (isFailed)
      return (
        <LoadFailed
          text={t("mobile.bankDetails.loadError")}
          onRetry={() => void retry()}
          retrying={isRetrying}
          className="py-8"
        />
      );
    if (isUnknown) return <Skeleton height={ACCOUNT_HEIGHT} />;
    return (
      <>
        {details.iban ? (
          <Account {...details} />
        ) : (
          <Text className="text-14 text-m-muted">{t("mobile.bankDetails.notSet")}</Text>
        )}
        <AdminButton
          variant={details.iban ? "secondary" : "primary"}
          size="sm"
          className="self-start"
          onPress={() => edit(true)}
        >
          {t(details.iban ? "mobile.bankDetails.edit" : "mobile.bankDetails.add")}
        </AdminButton>
      </>
    );
  };

  return (
    <Paper className="gap-8 p-16">
      <Text accessibilityRole="header" className="font-semibold text-16 text-m-text">
        {t("mobile.bankDetails.title")}
      </Text>
      <Text className="text-13 text-m-muted">{t("mobile.bankDetails.hint")}</Text>
      <View className="justify-center gap-8" style={{ minHeight: ACCOUNT_HEIGHT }}>
        {content()}
      </View>
      {shown ? (
        <BankDetailsEditor key={opening} open={isEditing} onClose={closeEditor} details={details} />
      ) : null}
    </Paper>
  );
}
