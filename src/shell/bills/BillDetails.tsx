import { View } from "react-native";
import { type BillPaymentDetails, billPaymentState, formattedAmount, groupedIban } from "@/domain/bills";
import { fromIsoDate, parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import { textKeyFrom } from "@/i18n/translate";
import { Text } from "@/ui/Text";
import { CopyRow } from "./CopyRow";

const FULL_DAY = { day: "numeric", month: "long", year: "numeric" } as const;
const SHORT_DAY = { day: "numeric", month: "long" } as const;

/** What is to be paid, to whom, and how far that has come. */
export function BillDetails({ bill }: { bill: BillPaymentDetails }) {
  const { t, locale } = useI18n();
  const standing = billPaymentState(bill.status);
  const due = bill.dueDate
    ? t("mobile.billPayment.dueOn", {
        date: dateFormatFor(locale, FULL_DAY).format(fromIsoDate(bill.dueDate)),
      })
    : null;
  const reported = standing === "open" ? parseTimestamp(bill.clientReportedPaidAt) : null;
  const amount = formattedAmount(bill.amount, bill.currency, locale);
  // The bill was deleted before it was ever fetched here.
  if (standing === "dropped" && !amount) return <Text>{t("mobile.billPayment.dropped")}</Text>;
  return (
    <View className="gap-16">
      <View className="gap-4">
        <Text className="font-extrabold text-32">{amount}</Text>
        <Text tone="secondary">{[bill.title, due].filter(Boolean).join(" · ")}</Text>
        {standing === "paid" ? <Text tone="brand">{t("mobile.billPayment.paid")}</Text> : null}
        {standing === "dropped" ? (
          <Text tone="secondary">{t(textKeyFrom(`billing.bills.statusValue.${bill.status}`))}</Text>
        ) : null}
      </View>
      {standing === "dropped" ? null : <BankDetails bill={bill} />}
      {reported ? (
        <Text variant="body-sm" tone="secondary">
          {t("mobile.billPayment.reportedOn", {
            date: dateFormatFor(locale, SHORT_DAY).format(reported),
          })}
        </Text>
      ) : null}
    </View>
  );
}

function BankDetails({ bill: { payee, number } }: { bill: BillPaymentDetails }) {
  const { t } = useI18n();
  if (!payee?.iban) return <Text>{t("mobile.billPayment.noBankDetails")}</Text>;
  const { accountHolder, iban, bic, bankName } = payee;
  return (
    <View className="gap-8">
      <Text variant="h3">{t("mobile.billPayment.transferTo")}</Text>
      {accountHolder ? <CopyRow label={t("mobile.billPayment.accountHolder")} value={accountHolder} /> : null}
      <CopyRow label="IBAN" value={groupedIban(iban)} copyValue={iban.replace(/\s/g, "")} isLatin />
      {bic ? <CopyRow label="BIC" value={bic} isLatin /> : null}
      {bankName ? <CopyRow label={t("mobile.billPayment.bankName")} value={bankName} /> : null}
      {number ? <CopyRow label={t("mobile.billPayment.reference")} value={number} isLatin /> : null}
      <Text tone="secondary" className="text-12">
        {t("mobile.billPayment.referenceHint")}
      </Text>
    </View>
  );
}
