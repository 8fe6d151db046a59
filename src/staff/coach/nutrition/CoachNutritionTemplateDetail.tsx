import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { roundTo } from "@/domain/numbers";
import type { NutritionForm } from "@/domain/nutrition/plan-form";
import { sortPlanMealsBySlot } from "@/domain/nutrition/plan-meals";
import { dayLogged, dayTargets, mealsForDay, weekLogged, weekTargets } from "@/domain/nutrition/plan-week";
import type { NutritionPlan, WeekDayType } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { CoachFoodPickerModal } from "@/nutrition/plans/CoachFoodPickerModal";
import { CoachNutritionMealList } from "@/nutrition/plans/CoachNutritionMealList";
import { CopyDayForm } from "@/nutrition/plans/CopyDayForm";
import { NutritionDayTabs } from "@/nutrition/plans/NutritionDayTabs";
import type { PickedFood } from "@/nutrition/plans/picked-food";
import { groupedNumber } from "@/ui/grouped-number";
import { LoadFailed } from "@/ui/LoadFailed";
import { Menu } from "@/ui/menu/Menu";
import { useSpokenFigures } from "@/ui/spoken-figures";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { useAdminSubpage, useAdminSubpageAction } from "../../frame/screen-header";
import { AssignTemplateModal } from "./AssignTemplateModal";
import { CoachNutritionWeeklySummary } from "./CoachNutritionWeeklySummary";
import { RenameTemplateModal } from "./RenameTemplateModal";
import { SaveFailed } from "./SaveFailed";
import {
  hasOwnMeals,
  plannedRow,
  withCopiedDay,
  withCopiedFood,
  withFoods,
  withoutFoods,
} from "./template-edits";
import { useTemplate } from "./use-template";

interface CoachNutritionTemplateDetailProps {
  templateId: string;
  /** The response that created the template, if it is new. */
  made?: NutritionPlan | null;
  onBack: () => void;
}

/** The editor of a week of meals that is handed out to clients. */
export function CoachNutritionTemplateDetail({
  templateId,
  made,
  onBack,
}: CoachNutritionTemplateDetailProps) {
  const { t } = useI18n();
  const template = useTemplate(templateId, made);
  const { form, list } = template;
  const { isOpen: isAssigning, open: assign, close: closeAssignment } = useDisclosure();
  useAdminSubpage({ title: form?.name || t("coach.nutrition.backToTemplates"), onBack });
  useAdminSubpageAction({
    icon: "ph-user-plus",
    label: t("coach.nutrition.assign"),
    onPress: () => form && assign(true),
  });

  if (!form)
    return list.isError ? (
      <LoadFailed
        text={failureText(list.error, t("coach.nutrition.loadError"))}
        onRetry={() => list.refetch({ cancelRefetch: false })}
      />
    ) : (
      <Text tone="secondary">
        {t(list.isFetching || !list.data ? "loading" : "coach.nutrition.templateNotFound")}
      </Text>
    );
  return (
    <>
      {template.error ? <SaveFailed error={template.error} onRetry={template.retry} /> : null}
      <TemplateWeek form={form} edit={template.edit} keep={template.keep} canEdit={template.canEdit} />
      <AssignTemplateModal
        open={isAssigning}
        onClose={closeAssignment}
        template={{ ...form, id: templateId }}
      />
    </>
  );
}

interface TemplateWeekProps {
  form: NutritionForm;
  edit: (change: (form: NutritionForm) => NutritionForm) => void;
  keep: () => () => void;
  canEdit: boolean;
}

function TemplateWeek({ form, edit, keep, canEdit }: TemplateWeekProps) {
  const { t, locale } = useI18n();
  const { meals } = form;
  const [day, setDay] = useState<WeekDayType>("monday");
  const [pickerMealId, setPickerMealId] = useState<string | null>(null);
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const { opened: dialog, open: show, close } = useDisclosure<"copyDay" | "rename">();
  const copying = useRetainedValue(dialog === "copyDay");
  const dayMeals = sortPlanMealsBySlot(mealsForDay(meals, day));
  const target = roundTo(dayTargets(meals, day).calories);
  const spokenText = useSpokenFigures();
  const summary = t(target > 0 ? "coach.nutrition.dayKcalOfTarget" : "coach.nutrition.dayKcal", {
    day: t(`plans.nutritionEditor.dayFull.${day}`),
    logged: groupedNumber(roundTo(dayLogged(meals, day).calories)),
    target: groupedNumber(target),
  });

  const addFoods = async (foods: readonly PickedFood[]) => {
    const mealId = pickerMealId;
    if (!mealId) return undefined;
    const rows = foods.map((food) => plannedRow(food, locale));
    const ids = rows.map(({ localId }) => localId);
    edit(withFoods(mealId, rows));
    // These row ids exist only in this draft, so it is kept for as long as the change can be undone.
    const letGo = keep();
    return Object.assign(async () => edit(withoutFoods(mealId, ids)), { onOfferEnded: letGo });
  };
  const copyDay = async (source: WeekDayType, target: WeekDayType) => {
    if (!hasOwnMeals(form, source)) throw new Error(t("plans.copyDaySourceEmpty"));
    edit(withCopiedDay(source, target));
  };

  return (
    <>
      <Text tone="secondary" accessibilityLabel={spokenText(summary)}>
        {summary}
      </Text>
      <CoachNutritionWeeklySummary logged={weekLogged(meals)} targets={weekTargets(meals)} />
      <View className="flex-row items-center gap-8">
        <View className="min-w-0 flex-1">
          <NutritionDayTabs value={day} onChange={setDay} />
        </View>
        <AdminIconButton
          icon="ph-dots-three"
          label={t("mobile.coachMobile.more")}
          shape="circle"
          disabled={!canEdit}
          onPress={() => setIsMenuOpen(true)}
        />
      </View>
      <CoachNutritionMealList
        meals={dayMeals}
        actionsDisabled={!canEdit}
        onAddFood={setPickerMealId}
        onRemoveFood={(mealId, foodId) => edit(withoutFoods(mealId, [foodId]))}
        onCloneFood={(...ids) => edit(withCopiedFood(...ids))}
      />
      <Menu
        open={isMenuOpen}
        onClose={() => setIsMenuOpen(false)}
        items={[
          {
            value: "copyDay",
            icon: "ph-copy",
            label: t("plans.copyDayButton"),
            onPress: () => show("copyDay"),
          },
          {
            value: "rename",
            icon: "ph-pencil-simple",
            label: t("mobile.coachMobile.rename"),
            onPress: () => show("rename"),
          },
        ]}
      />
      <AdminModal open={dialog === "copyDay"} onClose={close} title={t("plans.copyDayTitle")}>
        {copying.shown ? (
          <CopyDayForm
            key={copying.opening}
            defaultSourceDayType={day}
            onCopy={({ sourceDayType, targetDayType }) => copyDay(sourceDayType, targetDayType)}
            onCancel={close}
            onCopied={(target) => {
              if (close()) setDay(target);
            }}
          />
        ) : null}
      </AdminModal>
      <RenameTemplateModal
        open={dialog === "rename"}
        onClose={close}
        name={form.name}
        onRename={(name) => edit((draft) => ({ ...draft, name }))}
      />
      <CoachFoodPickerModal
        open={pickerMealId !== null}
        onClose={() => setPickerMealId(null)}
        onAdd={addFoods}
        mealId={pickerMealId}
        mealOptions={dayMeals.map(({ localId, name }) => ({ value: localId, label: name }))}
        onMealChange={setPickerMealId}
      />
    </>
  );
}
