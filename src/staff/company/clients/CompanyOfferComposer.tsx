import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { unwrap } from "@/domain/replies";
import type { OfferAudience } from "@/domain/staff/records";
import { useQueryStatus } from "@/hooks/query-status";
import { useCompanyOffers, useSendCompanyOffer } from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";
import { TextField, type TextFieldProps } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";

/** Who gets an offer: one client, or without an id everybody who has left and can be reached. */
export interface OfferTarget {
  clientId?: string;
  clientName: string;
}

const TITLE_LENGTH = 80;
const BODY_LENGTH = 500;
const COOLDOWN_DAYS = 7;

interface SummaryProps {
  target: OfferTarget;
  audience: OfferAudience | null;
}

/** Whom the offer will reach. */
function AudienceSummary({ target: { clientId, clientName: name }, audience }: SummaryProps) {
  const { t } = useI18n();
  const text = () => {
    if (!audience) return t("loading");
    const { reachableCount, formerCount, withoutConsentCount, recentlyOfferedCount, cooldownDays } = audience;
    const reachable = reachableCount ?? 0;
    const days = cooldownDays ?? COOLDOWN_DAYS;
    if (clientId && reachable > 0) return t("company.offers.clientReachable", { name });
    if (clientId) return t("company.offers.clientUnreachable", { name, days });
    return t("company.offers.audience", {
      reachable,
      former: formerCount ?? 0,
      withoutConsent: withoutConsentCount ?? 0,
      recent: recentlyOfferedCount ?? 0,
      days,
    });
  };
  return (
    <View accessible accessibilityRole="summary" className="flex-row gap-10 rounded-14 bg-m-action p-14">
      <Icon n="ph-shield-check" s={20} className="text-m-muted" />
      <Text className="min-w-0 flex-1 text-14">{text()}</Text>
    </View>
  );
}

interface LimitedFieldProps extends Pick<TextFieldProps, "label" | "multiline" | "minRows"> {
  value: string;
  onChange: (text: string) => void;
  length: number;
}

/** Cuts typed or pasted text to `length`. */
function LimitedField({ value, onChange, length, ...field }: LimitedFieldProps) {
  return (
    <View className="gap-4">
      <TextField {...field} value={value} onChangeText={onChange} maxLength={length} />
      <Text className="self-end text-12 text-m-muted">{`${value.length}/${length}`}</Text>
    </View>
  );
}

interface OfferFormProps {
  open: boolean;
  onClose: () => void;
  target: OfferTarget;
}

function OfferForm({ open, onClose, target }: OfferFormProps) {
  const { t } = useI18n();
  const { clientId, clientName } = target;
  const [title, setTitle] = useState("");
  const [body, setBody] = useState("");
  const offers = useCompanyOffers(clientId ? { clientId } : undefined, { enabled: open });
  const queryStatus = useQueryStatus({ offers });
  const audience = unwrap(offers.data);
  const reachable = audience?.reachableCount ?? 0;
  const { mutate, isPending } = useSendCompanyOffer({
    onSuccess: (answer) =>
      toast.success(t("company.offers.sent", { count: unwrap(answer)?.sent ?? reachable })),
    onError: (error) => toast.error(failureText(error, t("company.offers.sendFailed"))),
  });

  const sendLabel = () => {
    if (isPending) return t("loading");
    return audience ? t("company.offers.send", { count: reachable }) : t("company.offers.open");
  };
  const send = () =>
    mutate(
      { title: title.trim(), body: body.trim(), ...(clientId && { clientIds: [clientId] }) },
      { onSuccess: onClose },
    );

  return (
    <AdminModal
      open={open}
      onClose={onClose}
      locked={isPending}
      isUnsaved={Boolean(title.trim() || body.trim()) && !isPending}
      title={clientId ? t("company.offers.titleForClient", { name: clientName }) : t("company.offers.title")}
      footer={
        <View className="flex-row gap-10">
          <AdminButton variant="ghost" disabled={isPending} onPress={onClose}>
            {t("cancel")}
          </AdminButton>
          <AdminButton
            variant="primary"
            disabled={!title.trim() || !body.trim() || reachable === 0 || isPending}
            onPress={send}
          >
            {sendLabel()}
          </AdminButton>
        </View>
      }
    >
      {queryStatus.isFailed ? (
        <LoadFailed
          text={t("company.offers.loadFailed")}
          onRetry={() => void queryStatus.retry()}
          retrying={queryStatus.isRetrying}
          className="py-8"
        />
      ) : (
        <AudienceSummary target={target} audience={audience} />
      )}
      <LimitedField
        label={t("company.offers.offerTitle")}
        value={title}
        onChange={setTitle}
        length={TITLE_LENGTH}
      />
      <LimitedField
        label={t("company.offers.offerBody")}
        value={body}
        onChange={setBody}
        length={BODY_LENGTH}
        multiline
        minRows={4}
      />
      <Text tone="secondary" className="text-13">
        {t("company.offers.footnote")}
      </Text>
    </AdminModal>
  );
}

interface CompanyOfferComposerProps {
  /** Open as long as there is one. */
  target: OfferTarget | null;
  onClose: () => void;
}

/** Writes to clients who have left the company and have agreed to that. */
export function CompanyOfferComposer({ target, onClose }: CompanyOfferComposerProps) {
  const { shown, opening } = useRetainedValue(target);
  return shown && <OfferForm key={opening} open={target !== null} onClose={onClose} target={shown} />;
}
