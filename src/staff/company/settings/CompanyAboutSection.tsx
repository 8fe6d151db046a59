import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Panel } from "@/ui/staff/Panel";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { CompanyDetails } from "./CompanyDetails";
import { CompanyEditForm } from "./CompanyEditForm";
import { CompanyRecord, type StoredCompany } from "./CompanyRecord";
import { DeleteCompany } from "./DeleteCompany";
import { useTemporaryValue } from "./use-temporary-value";

function Profile({ company }: { company: StoredCompany }) {
  const { t } = useI18n();
  const { isOpen: isEditing, open: edit, close } = useDisclosure();
  const [hasSaved, tellSaved] = useTemporaryValue<true>();
  return (
    <Panel
      title={t("company.settings.about.details")}
      action={
        isEditing ? null : (
          <View className="flex-row items-center gap-10">
            {hasSaved ? (
              <Text tone="brand" aria-live="polite" className="font-medium text-13">
                {t("company.settings.about.saved")}
              </Text>
            ) : null}
            <AdminButton size="sm" startIcon="ph-pencil-simple" onPress={() => edit(true)}>
              {t("edit")}
            </AdminButton>
          </View>
        )
      }
    >
      <Text tone="secondary" className="text-13">
        {t("company.settings.about.teamCounts", {
          coaches: company.coachCount ?? 0,
          clients: company.clientCount ?? 0,
        })}
      </Text>
      {isEditing ? (
        <CompanyEditForm
          company={company}
          onCancel={close}
          onSaved={() => {
            close();
            tellSaved(true);
          }}
        />
      ) : (
        <CompanyDetails company={company} />
      )}
    </Panel>
  );
}

/** The company's profile, and its deletion. */
export const CompanyAboutSection = () => (
  <CompanyRecord>
    {(company) => (
      <>
        <Profile company={company} />
        <DeleteCompany company={company} />
      </>
    )}
  </CompanyRecord>
);
