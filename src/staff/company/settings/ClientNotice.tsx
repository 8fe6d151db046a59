import { View } from "react-native";
import type { CompanyClient } from "@/domain/staff/records";
import { useRecordForm } from "@/hooks/record-form";
import { useNotifyCompanyClient } from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Textarea } from "@/ui/staff/Textarea";
import { TextField } from "@/ui/TextField";

interface ClientNoticeProps {
  open: boolean;
  onClose: () => void;
  client: CompanyClient;
  companyName: string | null | undefined;
  onSent: (clientId: string) => void;
}

/** Sends a client a message about their membership. Needs a new `key` for each opening. */
export function ClientNotice({ open, onClose, client, companyName, onSent }: ClientNoticeProps) {
  const { t } = useI18n();
  const { fields, change, isChanged } = useRecordForm(null, {
    title: t("company.settings.clientSubscriptions.defaultTitle"),
    body: t("company.settings.clientSubscriptions.defaultBody", {
      companyName: companyName || t("adminx.company"),
    }),
  });
  const title = fields.title.trim();
  const body = fields.body.trim();
  const { mutate, isPending } = useNotifyCompanyClient({ tellFailure: true });

  const send = () => {
    const { id } = client;
    if (!id) return;
    mutate(
      { clientId: id, title, body },
      {
        onSuccess: () => {
          onSent(id);
          onClose();
        },
      },
    );
  };

  return (
    <AdminModal
      open={open}
      onClose={onClose}
      locked={isPending}
      isUnsaved={isChanged && !isPending}
      title={t("company.settings.clientSubscriptions.notifyTitle", { name: client.name ?? "" })}
      footer={
        <View className="flex-row gap-10">
          <AdminButton disabled={isPending} onPress={onClose}>
            {t("cancel")}
          </AdminButton>
          <AdminButton
            isIrreversible
            variant="primary"
            disabled={!title || !body || isPending}
            onPress={send}
          >
            {t(isPending ? "loading" : "company.settings.clientSubscriptions.notifySend")}
          </AdminButton>
        </View>
      }
    >
      <TextField
        label={t("company.settings.clientSubscriptions.notifyTitleLabel")}
        value={fields.title}
        onChangeText={(title) => change({ title })}
      />
      <Textarea
        label={t("company.settings.clientSubscriptions.notifyBodyLabel")}
        value={fields.body}
        onChangeText={(body) => change({ body })}
        rows={4}
      />
    </AdminModal>
  );
}
