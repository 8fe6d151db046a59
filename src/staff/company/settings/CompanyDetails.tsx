import { View } from "react-native";
import { formatMoment } from "@/domain/staff/formats";
import { useI18n } from "@/i18n/provider";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { SectionLabel } from "@/ui/staff/SectionLabel";
import { Text } from "@/ui/Text";
import { CompanyLogo } from "./CompanyLogo";
import type { StoredCompany } from "./CompanyRecord";

interface DetailItemProps {
  label: string;
  value: string | null | undefined;
}

const DetailItem = ({ label, value }: DetailItemProps) => (
  <View className="gap-2">
    <SectionLabel>{label}</SectionLabel>
    <Text selectable className="text-15" style={{ textAlign: ALIGN_TO_START }}>
      {value || "—"}
    </Text>
  </View>
);

/** The company's record, to read. */
export function CompanyDetails({ company }: { company: StoredCompany }) {
  const { t, locale } = useI18n();
  return (
    <>
      <CompanyLogo src={company.logoUrl}>
        <Text tone="secondary" className="text-13">
          {t(company.logoUrl ? "company.settings.about.logoSet" : "company.settings.about.logoEmpty")}
        </Text>
      </CompanyLogo>
      <DetailItem label={t("company.settings.about.companyName")} value={company.name} />
      <DetailItem label={t("users.colEmail")} value={company.email} />
      <DetailItem label={t("adminx.phone")} value={company.phone} />
      <DetailItem label={t("adminx.address")} value={company.address} />
      <DetailItem label={t("company.settings.about.companyId")} value={company.id} />
      <DetailItem
        label={t("company.settings.about.createdAt")}
        value={formatMoment(company.createdAt, locale)}
      />
      <DetailItem
        label={t("company.settings.about.updatedAt")}
        value={formatMoment(company.updatedAt, locale)}
      />
    </>
  );
}
