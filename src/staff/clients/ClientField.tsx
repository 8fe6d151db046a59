import { asArray } from "@/domain/replies";
import { coachedByName, displayName } from "@/domain/staff/coach-client";
import { useQueryStatus } from "@/hooks/query-status";
import { useCoachClientsOverview } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { SelectField } from "@/ui/forms/SelectField";
import { LoadFailed } from "@/ui/LoadFailed";
import { Field, Label } from "@/ui/staff/Field";

interface ClientFieldProps {
  /** The client's id, or an empty text. */
  value: string;
  disabled?: boolean;
  onChange: (clientId: string) => void;
}

/** Chooses one of the coach's current clients. */
export function ClientField({ value, disabled, onChange }: ClientFieldProps) {
  const { t, locale } = useI18n();
  const clients = useCoachClientsOverview();
  const { isFailed, isRetrying, retry } = useQueryStatus({ clients });
  if (isFailed)
    return (
      <LoadFailed text={t("coach.clientList.loadError")} onRetry={() => void retry()} retrying={isRetrying} />
    );
  return (
    <Field>
      <Label>{t("adminx.clientName")}</Label>
      <SelectField
        value={value}
        disabled={disabled}
        searchPlaceholder={t("chat.searchClientsPlaceholder")}
        options={[
          { value: "", label: t("adminx.selectClient") },
          ...coachedByName(asArray(clients.data), locale).map((client) => ({
            value: client.id ?? "",
            label: displayName(client),
            detail: client.email,
          })),
        ]}
        onChange={onChange}
      />
    </Field>
  );
}
