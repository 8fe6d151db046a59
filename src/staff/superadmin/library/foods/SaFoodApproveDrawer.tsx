import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import {
  emptyFoodForm,
  fillingOf,
  foodToForm,
  type SaFoodForm,
  unreadableIn,
} from "@/domain/staff/console-foods";
import { useRecordForm } from "@/hooks/record-form";
import { useEnrichFood } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { CircularProgress } from "@/ui/CircularProgress";
import { cn } from "@/ui/cn";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminDrawer } from "@/ui/staff/AdminDrawer";
import { Text } from "@/ui/Text";
import { FoodFields } from "./FoodFields";

interface SaFoodApproveDrawerProps {
  open: boolean;
  onClose: () => void;
  title: string;
  /** The stored food, or the AI's estimate; null for a new one. Untouched fields follow it. */
  record: SaFoodForm | null;
  /** The id of a stored food, whose empty fields can be filled in automatically. */
  foodId?: string;
  onApprove: (form: SaFoodForm, changes: Partial<SaFoodForm>) => void;
  onReject?: () => void;
  primaryLabel?: string;
  /** The whole food is being read. */
  isLoading?: boolean;
  isSubmitting?: boolean;
  /** Only for an estimate of the AI: whether it is still filling in missing values. */
  isEnriching?: boolean;
}

/** Creates, corrects and approves foods of the library. */
export function SaFoodApproveDrawer({
  open,
  onClose,
  title,
  record,
  foodId,
  onApprove,
  onReject,
  primaryLabel,
  isLoading = false,
  isSubmitting = false,
  isEnriching,
}: SaFoodApproveDrawerProps) {
  const { t } = useI18n();
  const { fields, change, changes, isChanged } = useRecordForm(record, emptyFoodForm());
  const unreadable = unreadableIn(fields, record);
  const translation = useEnrichFood();
  const isFilling = isLoading || isEnriching === true;
  const isBusy = isFilling || isSubmitting || translation.isPending;
  const isLocked = isSubmitting || isEnriching === true;

  const translate = (id: string) =>
    translation.mutate(
      { id },
      {
        onSuccess: (food) => food && change(fillingOf(fields, foodToForm(food))),
        onError: (error) => toast.error(failureText(error, t("sa.foods.translateFailed"))),
      },
    );

  const buttons = [
    <AdminButton key="cancel" disabled={isLocked} onPress={onClose}>
      {t("cancel")}
    </AdminButton>,
    ...(onReject
      ? [
          <AdminButton key="reject" variant="destructiveGhost" disabled={isBusy} onPress={onReject}>
            {t("adminx.reject")}
          </AdminButton>,
        ]
      : []),
    <AdminButton
      key="approve"
      variant="primary"
      disabled={isBusy || fields.nameEn.trim() === "" || unreadable.size > 0}
      onPress={() => onApprove(fields, changes)}
    >
      {isSubmitting ? t("common.saving") : (primaryLabel ?? t("adminx.approve"))}
    </AdminButton>,
  ];
  return (
    <AdminDrawer
      open={open}
      onClose={onClose}
      locked={isLocked}
      isUnsaved={isChanged && !isLocked}
      size="xl"
      title={title}
      footer={<View className="flex-row gap-10">{buttons}</View>}
    >
      {isFilling ? (
        <View className="flex-row items-center gap-10">
          <CircularProgress size="small" />
          <Text tone="secondary" className="min-w-0 flex-1 text-14">
            {t(isEnriching ? "sa.aiContext.enrichingFood" : "loading")}
          </Text>
        </View>
      ) : null}
      <View className={cn("gap-12", isFilling && "opacity-55")} pointerEvents={isFilling ? "none" : "auto"}>
        {isEnriching === undefined ? null : (
          <Text tone="secondary" className="text-13">
            {t("sa.aiContext.aiControlledFieldsHint")}
          </Text>
        )}
        {foodId ? (
          <View className="gap-6">
            <AdminButton
              startIcon="ph-translate"
              disabled={isBusy || fields.nameEn.trim() === ""}
              onPress={() => translate(foodId)}
            >
              {t(translation.isPending ? "loading" : "sa.foods.translateFill")}
            </AdminButton>
            <Text tone="secondary" className="text-13">
              {t("sa.foods.translateFillHint")}
            </Text>
          </View>
        ) : null}
        <FoodFields fields={fields} change={change} unreadable={unreadable} disabled={isBusy} />
      </View>
    </AdminDrawer>
  );
}
