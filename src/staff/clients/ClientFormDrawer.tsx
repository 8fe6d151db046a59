import type { ReactNode } from "react";
import { View } from "react-native";
import { GENDER_LABEL_KEY, PROFILE_BOUNDS } from "@/domain/nutrition/body-data";
import { ACTIVITY_OPTIONS, GENDER_OPTIONS, GOAL_OPTIONS } from "@/domain/nutrition/calculator-form";
import {
  CLIENT_BODY_FIELDS,
  type ClientForm,
  canSaveClientForm,
  isBodyFieldWrong,
  isPasswordWrong,
  SHORTEST_NEW_PASSWORD,
} from "@/domain/staff/client-form";
import { ASSIGNMENT_STATUSES, formatAssignmentStatus } from "@/domain/staff/client-texts";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { ChoiceRow } from "@/ui/forms/ChoiceRow";
import { SelectField } from "@/ui/forms/SelectField";
import { Divider } from "@/ui/staff/Divider";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";
import { ContactFields } from "../directory/ContactFields";
import { EditorSheet } from "../directory/EditorSheet";

interface Coach {
  id?: string;
  name?: string | null;
  email?: string | null;
}

export interface ClientFormDrawerProps {
  /** The drawer is open as long as there is a form. */
  form: ClientForm | null;
  /** Called with the changed fields only. */
  onFormChange: (typed: Partial<ClientForm>) => void;
  onClose: () => void;
  onSave: (form: ClientForm) => void;
  isChanged?: boolean;
  isSaving: boolean;
  saveError: string | null;
  /** With a list, also an empty one, the client's coach can be chosen. */
  coaches?: readonly Coach[];
  /** Shown below the choice of a coach. */
  coachNote?: ReactNode;
  /** Offers the status of the coaching when a client is edited. */
  showAssignmentStatus?: boolean;
}

interface FormSectionProps {
  title: string;
  hint?: string;
  children: ReactNode;
}

function FormSection({ title, hint, children }: FormSectionProps) {
  return (
    // On a common phone a larger gap would hide all that is below the gender, with nothing that hints at scrolling.
    <View className="gap-10">
      <View className="gap-2">
        <Text accessibilityRole="header" className="font-semibold text-12 text-m-muted uppercase">
          {title}
        </Text>
        {hint ? <Text className="text-13 text-m-muted">{hint}</Text> : null}
      </View>
      {children}
    </View>
  );
}

interface PartProps {
  form: ClientForm;
  onChange: ClientFormDrawerProps["onFormChange"];
}

function AccountSection({ form, onChange }: PartProps) {
  const { t } = useI18n();
  const isNew = form.id === null;
  const isWrong = isPasswordWrong(form);
  const newHint = t("adminx.clientForm.passwordHint", { count: SHORTEST_NEW_PASSWORD });
  return (
    <FormSection title={t("adminx.clientForm.accountSection")}>
      <ContactFields fields={form} change={onChange} nameLabel={t("auth.fullName")} />
      <TextField
        label={t(isNew ? "auth.password" : "auth.resetPassword")}
        value={form.password}
        onChangeText={(password) => onChange({ password })}
        placeholder={isNew ? undefined : t("adminx.leaveBlankKeep")}
        secureTextEntry
        revealable
        autoCapitalize="none"
        autoComplete="new-password"
        isLeftToRight
        error={isWrong}
        helperText={isNew ? newHint : isWrong ? t("coach.clientList.passwordHint") : undefined}
      />
    </FormSection>
  );
}

const BODY_LABELS = {
  ageYears: "coach.nutrition.age",
  heightCm: "coach.nutrition.heightCm",
  weightKg: "coach.nutrition.weightKg",
} as const satisfies Record<(typeof CLIENT_BODY_FIELDS)[number], TextKey>;

function BodySection({ form, onChange }: PartProps) {
  const { t } = useI18n();
  /** A second press takes a choice back. */
  const choose = (field: "gender" | "goal" | "activityLevel") => (option: string) =>
    onChange({ [field]: form[field] === option ? "" : option });
  return (
    <FormSection title={t("adminx.clientForm.bodyAndGoalSection")} hint={t("adminx.clientForm.bodyHint")}>
      <ChoiceRow
        label={t("coach.nutrition.gender")}
        options={GENDER_OPTIONS}
        value={form.gender}
        onChange={choose("gender")}
        labelFor={(gender) => t(GENDER_LABEL_KEY[gender])}
      />
      <View className="flex-row gap-10">
        {CLIENT_BODY_FIELDS.map((field) => {
          const { min, max } = PROFILE_BOUNDS[field];
          return (
            <TextField
              key={field}
              label={t(BODY_LABELS[field])}
              value={form[field]}
              onChangeText={(text) => onChange({ [field]: text })}
              numeric
              error={isBodyFieldWrong(field, form[field]) && t("adminx.clientForm.outOfRange", { min, max })}
              className="min-w-0 flex-1"
            />
          );
        })}
      </View>
      <ChoiceRow
        label={t("coach.nutrition.goalLabel")}
        options={GOAL_OPTIONS}
        value={form.goal}
        onChange={choose("goal")}
        labelFor={(goal) => t(`coach.nutrition.goal.${goal}`)}
      />
      <ChoiceRow
        label={t("coach.nutrition.activityLabel")}
        options={ACTIVITY_OPTIONS}
        value={form.activityLevel}
        onChange={choose("activityLevel")}
        labelFor={(level) => t(`coach.nutrition.activity.${level}`)}
      />
    </FormSection>
  );
}

type CoachingProps = PartProps & Pick<ClientFormDrawerProps, "coaches" | "coachNote">;

function CoachingSection({ form, onChange, coaches, coachNote }: CoachingProps) {
  const { t } = useI18n();
  return (
    <FormSection title={t("adminx.clientForm.coachingSection")}>
      {coaches ? (
        <SelectField
          label={t("company.clientList.assignCoach")}
          value={form.coachId}
          onChange={(coachId) => onChange({ coachId })}
          options={[
            ...(form.originalCoachId ? [] : [{ value: "", label: t("company.clientList.noCoach") }]),
            ...coaches.map(({ id = "", name, email }) => ({ value: id, label: name ?? "", detail: email })),
          ]}
        />
      ) : (
        <SelectField
          label={t("adminx.status")}
          value={form.assignmentStatus || "active"}
          onChange={(assignmentStatus) => onChange({ assignmentStatus })}
          options={ASSIGNMENT_STATUSES.map((status) => ({
            value: status as string,
            label: formatAssignmentStatus(status, t),
          }))}
        />
      )}
      {coachNote}
    </FormSection>
  );
}

/** Adds a client's account, or changes one. */
export function ClientFormDrawer({
  form: given,
  onFormChange,
  onClose,
  onSave,
  isChanged,
  isSaving,
  saveError,
  coaches,
  coachNote,
  showAssignmentStatus = false,
}: ClientFormDrawerProps) {
  const { t } = useI18n();
  const { shown: form } = useRetainedValue(given);
  if (!form) return null;
  const isNew = form.id === null;
  const parts = { form, onChange: onFormChange };
  return (
    <EditorSheet
      open={given !== null}
      onClose={onClose}
      full
      title={t(isNew ? "coach.clientList.newClient" : "coach.clientList.editClient")}
      canSave={canSaveClientForm(form)}
      isChanged={isChanged}
      isSaving={isSaving}
      onSave={() => onSave(form)}
    >
      {saveError ? (
        <Text role="alert" tone="inherit" className="text-14 text-m-error">
          {saveError}
        </Text>
      ) : null}
      <AccountSection {...parts} />
      {isNew ? (
        <>
          <Divider />
          <BodySection {...parts} />
        </>
      ) : null}
      {coaches || (!isNew && showAssignmentStatus) ? (
        <>
          <Divider />
          <CoachingSection {...parts} coaches={coaches} coachNote={coachNote} />
        </>
      ) : null}
    </EditorSheet>
  );
}
