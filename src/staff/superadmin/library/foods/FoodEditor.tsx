import { useEffect, useEffectEvent } from "react";
import type { Food } from "@/domain/nutrition/records";
import { unwrap } from "@/domain/replies";
import { changedFoodFields, foodToForm, formToFoodPayload } from "@/domain/staff/console-foods";
import { useCreateSaFood, useSaFood, useSetSaFoodStatus, useUpdateSaFood } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import type { EditorProps, RecordSheetProps } from "../../../directory/use-directory";
import { useSaving } from "../../../directory/use-saving";
import { SaFoodApproveDrawer } from "./SaFoodApproveDrawer";

/** A food with all its values. If they can't be fetched, those of the list are used. */
function useWholeFood(listed: Food | null, isOpen: boolean) {
  const { t } = useI18n();
  const id = listed?.id;
  const { data, isError, isPending } = useSaFood(id, { enabled: isOpen && Boolean(id) });
  const tell = useEffectEvent(() => toast.error(t("adminx.loadFailed")));
  const isMissing = isError && !data;
  useEffect(() => {
    if (isMissing) tell();
  }, [isMissing]);
  const food = (data && unwrap(data)) || listed;
  return { record: food && foodToForm(food), isLoading: isOpen && Boolean(id) && isPending };
}

/** Adds a food to the library, or corrects one. */
export function FoodEditor({ record: food, ...sheet }: EditorProps<Food>) {
  const { t } = useI18n();
  const id = food?.id;
  const create = useCreateSaFood();
  const update = useUpdateSaFood();
  const { isSaving, save } = useSaving(sheet);
  const whole = useWholeFood(food, sheet.open);
  return (
    <SaFoodApproveDrawer
      {...sheet}
      {...whole}
      title={t(id ? "edit" : "adminx.newFood")}
      foodId={id}
      primaryLabel={t("save")}
      isSubmitting={isSaving}
      onApprove={(form, changes) =>
        save(async () => {
          const changed = changedFoodFields(form, changes, whole.record);
          if (!id) await create.mutateAsync(formToFoodPayload(form));
          else if (Object.keys(changed).length > 0) await update.mutateAsync({ id, ...changed });
          toast.success(t("adminx.saved"));
        })
      }
    />
  );
}

/** Approves a food that a user has added, with corrections. */
export function FoodApproval({ record: food, ...sheet }: RecordSheetProps<Food>) {
  const { t } = useI18n();
  const { id = "" } = food;
  const decide = useSetSaFoodStatus();
  const { isSaving, save } = useSaving(sheet);
  const whole = useWholeFood(food, sheet.open);
  return (
    <SaFoodApproveDrawer
      {...sheet}
      {...whole}
      title={t("adminx.approveFood")}
      foodId={id}
      isSubmitting={isSaving}
      onApprove={(form, changes) =>
        save(async () => {
          await decide.mutateAsync({
            id,
            status: "approved",
            ...changedFoodFields(form, changes, whole.record),
          });
          toast.success(t("adminx.approved"));
        })
      }
    />
  );
}
