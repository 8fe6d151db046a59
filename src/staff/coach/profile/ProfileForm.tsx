import type { ReactNode } from "react";
import { View } from "react-native";
import {
  COACH_CERTIFICATION_OPTIONS,
  COACH_LANGUAGE_OPTIONS,
  COACH_SESSION_MODES,
  COACH_SPECIALTIES,
  coachLanguageLabel,
  specialtyLabel,
} from "@/domain/coach-profile";
import type { CoachProfile } from "@/domain/records";
import type { TextKey } from "@/i18n/dictionaries";
import { useI18n } from "@/i18n/provider";
import { SelectField } from "@/ui/forms/SelectField";
import { AdminFieldGrid } from "@/ui/staff/AdminFieldGrid";
import { Input, type InputProps } from "@/ui/staff/Input";
import { MultiValueInput, type MultiValueInputProps } from "@/ui/staff/MultiValueInput";
import { SettingsCard } from "@/ui/staff/SettingsCard";
import { Textarea } from "@/ui/staff/Textarea";
import { ToggleRow } from "@/ui/staff/ToggleRow";
import { Text } from "@/ui/Text";
import { CoachCertificatePhotos } from "./CoachCertificatePhotos";
import { type ProfileDraft, profileFigure } from "./profile-draft";

const SESSION_MODE_TEXTS = {
  online: "coach.calendar.sessionType.online",
  in_person: "coach.calendar.sessionType.in_person",
  hybrid: "coach.settings.sessionModeHybrid",
} as const satisfies Record<(typeof COACH_SESSION_MODES)[number], TextKey>;

const FormSection = ({ title, children }: { title: string; children: ReactNode }) => (
  <View className="gap-8">
    <Text accessibilityRole="header" tone="secondary" className="px-4 font-medium text-13">
      {title}
    </Text>
    <SettingsCard>{children}</SettingsCard>
  </View>
);

const FieldLabel = ({ children }: { children: string }) => (
  <Text variant="label" tone="secondary">
    {children}
  </Text>
);

type FieldOf<Value> = {
  [Field in keyof ProfileDraft]: ProfileDraft[Field] extends Value ? Field : never;
}[keyof ProfileDraft];

interface ProfileFormProps {
  fields: ProfileDraft;
  change: (typed: Partial<ProfileDraft>) => void;
  stored: CoachProfile;
}

/** The fields of a coach's profile. */
export function ProfileForm({ fields, change, stored }: ProfileFormProps) {
  const { t } = useI18n();

  const text = (field: FieldOf<string>, label: TextKey, props?: InputProps) => (
    <Input
      label={t(label)}
      value={fields[field]}
      onChangeText={(typed) => change({ [field]: typed })}
      {...props}
    />
  );
  const amount = (field: "coachPricePerSession" | "coachExperience", label: TextKey) =>
    text(field, label, {
      inputMode: "decimal",
      error: profileFigure(fields[field], stored[field]) === undefined && t("coach.settings.notANumber"),
    });
  const list = (
    field: FieldOf<string[]>,
    label: TextKey,
    choices: Pick<MultiValueInputProps, "options" | "getOptionLabel">,
  ) => (
    <View className="gap-6">
      <FieldLabel>{t(label)}</FieldLabel>
      <MultiValueInput
        title={t(label)}
        placeholder={t("coach.settings.multiPlaceholder")}
        value={fields[field]}
        onChange={(chosen) => change({ [field]: chosen })}
        {...choices}
      />
    </View>
  );

  return (
    <>
      <FormSection title={t("coachProfile.tabBasic")}>
        {text("name", "coach.settings.displayName")}
        {text("phone", "coach.settings.phone", { type: "tel" })}
        {text("coachLocation", "coach.location")}
        <Textarea
          label={t("coach.settings.bio")}
          rows={3}
          value={fields.coachBio}
          onChangeText={(coachBio) => change({ coachBio })}
        />
      </FormSection>
      <FormSection title={t("coach.settings.section.coaching")}>
        {text("coachBrandName", "coach.settings.brandName")}
        {text("coachBrandTagline", "coach.settings.brandTagline")}
        {list("coachSpecialties", "coach.specialties", {
          options: COACH_SPECIALTIES,
          getOptionLabel: (specialty) => specialtyLabel(t, specialty),
        })}
        {list("coachLanguages", "coach.languages", {
          options: COACH_LANGUAGE_OPTIONS,
          getOptionLabel: (code) => coachLanguageLabel(t, code),
        })}
        {list("coachCertifications", "coach.certifications", { options: COACH_CERTIFICATION_OPTIONS })}
        <CoachCertificatePhotos
          selectedNames={fields.coachCertifications}
          savedNames={stored.coachCertifications ?? []}
          images={stored.coachCertificationImages ?? {}}
        />
      </FormSection>
      <FormSection title={t("mobile.coachSettings.sessions")}>
        <SelectField
          label={t("coach.settings.sessionMode")}
          value={fields.coachSessionMode}
          options={COACH_SESSION_MODES.map((mode) => ({ value: mode, label: t(SESSION_MODE_TEXTS[mode]) }))}
          onChange={(coachSessionMode) => change({ coachSessionMode })}
        />
        <AdminFieldGrid pair>
          {amount("coachPricePerSession", "coach.settings.pricePerSession")}
          {amount("coachExperience", "coach.settings.experienceYears")}
        </AdminFieldGrid>
      </FormSection>
      <FormSection title={t("mobile.coachSettings.visibility")}>
        <ToggleRow
          isFirst
          label={t("coach.settings.visible")}
          hint={t("coach.settings.visibleHint")}
          checked={fields.coachIsVisible}
          onChange={(coachIsVisible) => change({ coachIsVisible })}
        />
        <ToggleRow
          label={t("coach.settings.globalCoach")}
          hint={t("coach.settings.globalCoachHint")}
          checked={fields.isGlobalCoach}
          onChange={(isGlobalCoach) => change({ isGlobalCoach })}
        />
      </FormSection>
    </>
  );
}
