import type { ReactNode } from "react";
import { View } from "react-native";
import { BILLING_COUNTRIES } from "@/domain/billing-countries";
import type { PaymentsConnectStatus } from "@/domain/records";
import { statsPayload } from "@/domain/replies";
import { usePaymentsConnect, usePaymentsConnectAction } from "@/hooks/billing";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { type TextKey, textOr } from "@/i18n/translate";
import { openInAppBrowser } from "@/platform/in-app-browser";
import { money } from "@/ui/forms/money";
import { SelectField } from "@/ui/forms/SelectField";
import { LoadFailed } from "@/ui/LoadFailed";
import { Num } from "@/ui/Num";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Badge } from "@/ui/staff/Badge";
import { Panel } from "@/ui/staff/Panel";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";
import { MoneyFlow } from "./MoneyFlow";

const EXAMPLE = 99;

interface InfoRowProps {
  label: string;
  hint: string;
  isLast?: boolean;
  /** The value, at the end of the row. */
  children: ReactNode;
}

const InfoRow = ({ label, hint, isLast = false, children }: InfoRowProps) => (
  <View className={`flex-row py-10 ${isLast ? "" : "border-m-divider border-b"}`}>
    <TextWithEnd end={children} className="gap-12">
      <Text className="font-medium text-14">{label}</Text>
      <Text tone="secondary" className="text-13">
        {hint}
      </Text>
    </TextWithEnd>
  </View>
);

function Status({ status }: { status: PaymentsConnectStatus }) {
  const { t } = useI18n();
  const { countryCode, payoutsEnabled, connectReady } = status;
  const currency = (status.currency || "eur").toUpperCase();
  return (
    <View>
      <InfoRow
        label={t("billing.payouts.currency")}
        hint={
          countryCode
            ? textOr(t, `billing.countries.${countryCode}`, countryCode)
            : t("billing.payouts.noCountry")
        }
      >
        <Num className="font-bold text-15">{currency}</Num>
      </InfoRow>
      <InfoRow
        label={t("billing.payouts.payoutStatus")}
        hint={t(payoutsEnabled ? "billing.payouts.bankOn" : "billing.payouts.bankOff")}
      >
        <Badge variant={connectReady ? "accent" : "accent2"} className="self-center">
          {t(connectReady ? "billing.payouts.ready" : "billing.payouts.notReady")}
        </Badge>
      </InfoRow>
      <InfoRow isLast label={t("billing.payouts.example")} hint={t("billing.payouts.exampleHint")}>
        <Num className="font-bold text-15">{money(EXAMPLE, currency)}</Num>
      </InfoRow>
    </View>
  );
}

function Controls({ status }: { status: PaymentsConnectStatus }) {
  const { t } = useI18n();
  const { countryCode, connectReady, connectAccountId, stripeConfigured } = status;
  const { mutate, isPending } = usePaymentsConnectAction({ tellFailure: "billing.stripeNotConfigured" });

  const run = (step: Parameters<typeof mutate>[0], success?: TextKey) =>
    mutate(step, {
      onSuccess: (answer) => {
        const { url } = statsPayload(answer);
        if (url) openInAppBrowser(url);
        else if (success) toast.success(t(success));
      },
    });

  return (
    <>
      <SelectField
        label={t("billing.payouts.country")}
        // A country that isn't among the options is shown above.
        value={BILLING_COUNTRIES.find(({ code }) => code === countryCode)?.code ?? ""}
        options={[
          { value: "", label: t("billing.payouts.pickCountry") },
          ...BILLING_COUNTRIES.map(({ code, labelKey }) => ({ value: code as string, label: t(labelKey) })),
        ]}
        disabled={isPending}
        onChange={(code) =>
          code && run({ action: "set_country", countryCode: code }, "billing.payouts.locationSaved")
        }
      />
      {connectReady ? (
        <AdminButton
          variant="primary"
          size="full"
          startIcon="ph-arrow-square-out"
          disabled={isPending}
          onPress={() => run({ action: "express_login" })}
        >
          {t("billing.payouts.openStripe")}
        </AdminButton>
      ) : (
        <AdminButton
          variant="primary"
          size="full"
          startIcon="ph-bank"
          disabled={isPending || !countryCode}
          onPress={() => run({ action: "onboard" })}
        >
          {t("billing.payouts.setupPayouts")}
        </AdminButton>
      )}
      <AdminButton
        variant="ghost"
        startIcon="ph-arrows-clockwise"
        disabled={isPending || !connectAccountId}
        onPress={() => run({ action: "sync" }, "billing.payouts.synced")}
      >
        {t("billing.payouts.refreshStatus")}
      </AdminButton>
      {stripeConfigured ? null : (
        <Text tone="secondary" className="text-13">
          {t("billing.stripeHint")}
        </Text>
      )}
      {stripeConfigured && !countryCode ? (
        <Text tone="inherit" className="text-13 text-m-error">
          {t("billing.payouts.needCountry")}
        </Text>
      ) : null}
    </>
  );
}

/** Where the money of the company's bills goes, and in which currency. It is set up with the payment provider. */
export function PayoutsMoneyPanel() {
  const { t } = useI18n();
  const query = usePaymentsConnect();
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ query });
  const status = statsPayload(query.data);

  const content = () => {
    if (isFailed)
      return (
        <LoadFailed
          text={t("billing.payouts.loadFailed")}
          onRetry={() => void retry()}
          retrying={isRetrying}
          className="py-8"
        />
      );
    if (isUnknown) return <Text tone="secondary">{t("loading")}</Text>;
    return (
      <>
        <Status status={status} />
        <MoneyFlow />
        <Controls status={status} />
      </>
    );
  };
  return <Panel title={t("billing.payouts.title")}>{content()}</Panel>;
}
