import { View } from "react-native";
import { usePageForm } from "@/hooks/record-form";
import { useUpdateCompanyProfile, useUploadCompanyLogo } from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { lockedWhile } from "@/ui/locked-while";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { ContactFields } from "../../directory/ContactFields";
import { usePickPhoto } from "../../settings/use-pick-photo";
import { CompanyLogo } from "./CompanyLogo";
import type { StoredCompany } from "./CompanyRecord";
import { changedCompany, companyForm } from "./company-form";

interface CompanyEditFormProps {
  company: StoredCompany;
  onCancel: () => void;
  onSaved: () => void;
}

/** Edits the company's record. An uploaded logo, too, only counts once the record is saved. */
export function CompanyEditForm({ company, onCancel, onSaved }: CompanyEditFormProps) {
  const { t } = useI18n();
  const { fields, change, changes, isChanged, failed } = usePageForm(
    "company",
    companyForm(company),
    companyForm({}),
  );
  const pick = usePickPhoto();
  const upload = useUploadCompanyLogo();
  const update = useUpdateCompanyProfile({ tellFailure: true, onError: failed });
  useUnsaved(isChanged, update.isPending);

  const pickLogo = () =>
    pick(async (picture) => {
      const logoUrl = await upload.mutateAsync(picture);
      if (logoUrl) change({ logoUrl });
    });
  const save = () => {
    if (!isChanged) return onSaved();
    update.mutate({ id: company.id, ...changedCompany(changes) }, { onSuccess: onSaved });
  };

  return (
    <View {...lockedWhile(update.isPending)} className="gap-12">
      <CompanyLogo src={fields.logoUrl}>
        <TextField
          label={t("company.settings.about.logoUrl")}
          value={fields.logoUrl}
          onChangeText={(logoUrl) => change({ logoUrl })}
          placeholder="https://"
          keyboardType="url"
          autoCapitalize="none"
          autoCorrect={false}
          isLeftToRight
        />
        <View className="flex-row flex-wrap gap-8">
          <AdminButton size="sm" startIcon="ph-upload-simple" disabled={upload.isPending} onPress={pickLogo}>
            {t(upload.isPending ? "loading" : "company.settings.about.uploadLogo")}
          </AdminButton>
          {fields.logoUrl ? (
            <AdminButton variant="ghost" size="sm" onPress={() => change({ logoUrl: "" })}>
              {t("company.settings.about.clearLogo")}
            </AdminButton>
          ) : null}
        </View>
        <Text tone="secondary" className="text-12">
          {t("company.settings.about.logoHint")}
        </Text>
      </CompanyLogo>
      <ContactFields fields={fields} change={change} nameLabel={t("company.settings.about.companyName")} />
      <TextField
        label={t("adminx.address")}
        value={fields.address}
        onChangeText={(address) => change({ address })}
        autoComplete="off"
      />
      <View className="flex-row gap-10">
        <AdminButton className="flex-1" disabled={update.isPending} onPress={onCancel}>
          {t("cancel")}
        </AdminButton>
        <AdminButton
          variant="primary"
          className="flex-1"
          disabled={!fields.name.trim() || update.isPending || upload.isPending}
          onPress={save}
        >
          {t(update.isPending ? "loading" : "save")}
        </AdminButton>
      </View>
    </View>
  );
}
