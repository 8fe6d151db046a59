import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { type CalculatorForm, previewTargets } from "@/domain/nutrition/calculator-form";
import { plannedMealCounts } from "@/domain/nutrition/meal-slots";
import { useIsAwaitingFreshData } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminFieldGrid } from "@/ui/staff/AdminFieldGrid";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";
import { NutritionBmiForm } from "./NutritionBmiForm";
import { type CalculatorFormSource, useCalculatorForm } from "./use-calculator-form";

export interface CoachNutritionCreateModalProps extends CalculatorFormSource {
  onClose: () => void;
  /** Resolves when the plan is saved. If it rejects, the typed values stay. */
  onSubmit: (form: CalculatorForm) => unknown;
  /** The plan is being written. */
  pending: boolean;
  /** A new key resets the open form. */
  seedKey?: string;
  lockedClientName?: string | null;
  /** Shown above the fields: what should be known before the plan is created. */
  note?: ReactNode;
}

type Use = Pick<CoachNutritionCreateModalProps, "isSelf" | "mode" | "lockedClientId" | "lockedClientName">;

function textsFor({ isSelf, mode, lockedClientId, lockedClientName }: Use, t: Translate) {
  const template = {
    nameLabel: t("coach.nutrition.name"),
    placeholder: t("coach.nutrition.namePlaceholder"),
  };
  if (isSelf)
    return {
      title: t("mobile.ownMealPlan.title"),
      subtitle: t("mobile.ownMealPlan.subtitle"),
      nameLabel: t("mobile.ownMealPlan.nameLabel"),
      placeholder: t("mobile.ownMealPlan.defaultName"),
      submit: t("mobile.ownMealPlan.submit"),
    };
  if (mode === "edit")
    return {
      ...template,
      title: t("coach.nutrition.editTemplate"),
      subtitle: t("coach.nutrition.editSubtitle"),
      submit: t("coach.nutrition.saveTemplate"),
    };
  if (lockedClientId)
    return {
      ...template,
      title: t("coach.clientDetail.newNutritionPlan"),
      subtitle: t("coach.clientDetail.createNutritionHint", { name: lockedClientName ?? "" }),
      submit: t("coach.clientDetail.createNutrition"),
    };
  return {
    ...template,
    title: t("coach.nutrition.newTemplate"),
    subtitle: t("coach.nutrition.createSubtitle"),
    submit: t("coach.nutrition.createTemplate"),
  };
}

/** The form that defines a week of meals: for a client, for the user, or as a template. */
export function CoachNutritionCreateModal(props: CoachNutritionCreateModalProps) {
  const { shown, opening } = useRetainedValue(props.open);
  const { seedKey = "create", lockedClientId = "" } = props;
  return shown && <CreateForm key={`${opening}|${seedKey}|${lockedClientId}`} {...props} />;
}

function CreateForm(props: CoachNutritionCreateModalProps) {
  const {
    open,
    onClose,
    onSubmit,
    pending,
    mode = "create",
    lockedClientId,
    lockedClientName,
    isSelf,
    note,
  } = props;
  const { t } = useI18n();
  const { form, change, isTyped, profileQuery } = useCalculatorForm(props);
  const [isSubmitting, setIsSubmitting] = useState(false);
  const texts = textsFor(props, t);
  const { meals, snacks } = plannedMealCounts(form.mealsPerDay, form.snacksPerDay);
  const isWriting = pending || isSubmitting;
  // Without the profile the meals would get no targets.
  const isReading = useIsAwaitingFreshData(profileQuery);

  const submit = async () => {
    setIsSubmitting(true);
    try {
      await onSubmit({ ...form, mealsPerDay: String(meals), snacksPerDay: String(snacks) });
    } catch {
      // `onSubmit` has reported the error already.
    }
    setIsSubmitting(false);
  };

  const count = (field: "mealsPerDay" | "snacksPerDay") => (
    <TextField
      key={field}
      numeric
      decimal={false}
      size="small"
      label={t(`coach.nutrition.${field}`)}
      value={form[field]}
      onChangeText={(text) => change(field, text)}
    />
  );
  const profileLine = () => {
    if (profileQuery.isError && !profileQuery.data)
      return (
        <LoadFailed
          text={t(isSelf ? "app.soloPlan.loadError" : "coach.nutrition.profileLoadError")}
          onRetry={() => profileQuery.refetch()}
          className="py-8"
        />
      );
    const hint = isSelf ? "mobile.ownMealPlan.profileHint" : "coach.nutrition.profileHintSimple";
    return (
      <Text tone="secondary" className="text-12">
        {t(isReading ? "coach.nutrition.loadingProfile" : hint)}
      </Text>
    );
  };

  return (
    <AdminModal
      open={open}
      onClose={onClose}
      isSaving={isSubmitting}
      isUnsaved={isTyped}
      title={texts.title}
      footer={
        <View className="flex-row">
          <AdminButton disabled={isWriting} onPress={onClose}>
            {t("cancel")}
          </AdminButton>
          <AdminButton
            variant="primary"
            disabled={!form.name.trim() || isWriting || isReading}
            onPress={() => void submit()}
          >
            {isWriting ? t("loading") : texts.submit}
          </AdminButton>
        </View>
      }
    >
      <Text tone="secondary" className="text-13">
        {texts.subtitle}
      </Text>
      {note}
      <TextField
        size="small"
        label={texts.nameLabel}
        placeholder={texts.placeholder}
        value={form.name}
        onChangeText={(name) => change("name", name)}
      />
      {mode === "edit" ? (
        <NutritionBmiForm form={form} onChange={change} preview={previewTargets(form)} />
      ) : (
        <>
          {lockedClientId && !isSelf ? (
            <View className="gap-4">
              <Text tone="secondary" className="text-13">
                {t("coach.nutrition.baseOnClient")}
              </Text>
              <Text className="font-semibold">{lockedClientName || lockedClientId}</Text>
            </View>
          ) : null}
          {lockedClientId ? profileLine() : null}
          <AdminFieldGrid pair>
            {count("mealsPerDay")}
            {count("snacksPerDay")}
          </AdminFieldGrid>
          <Text tone="secondary" className="text-12">
            {t(isSelf ? "mobile.ownMealPlan.slotsPreview" : "coach.nutrition.slotsPreview", {
              count: meals + snacks,
            })}
          </Text>
        </>
      )}
    </AdminModal>
  );
}
