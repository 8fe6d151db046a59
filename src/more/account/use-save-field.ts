import { offlineTextOr } from "@/data/device/failure-text";
import { useUpdateMe } from "@/hooks/account";
import { useUpsertNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { NUTRITION_PROFILE_KEYS, type ProfileField } from "./profile-fields";

/** Saves one field of the profile, and reports the result even after the profile was closed. */
export function useSaveField() {
  const { t } = useI18n();
  const user = useUpdateMe();
  const nutrition = useUpsertNutritionProfile();

  const saveField = async (field: ProfileField, value: string | number | null): Promise<boolean> => {
    try {
      if (field.source === "user") await user.mutateAsync({ [field.key]: value ?? "" });
      else
        await nutrition.mutateAsync({
          change: { [field.key]: value },
          along: NUTRITION_PROFILE_KEYS.filter((key) => key !== field.key),
        });
      toast.success(t("app.profile.saved", { field: t(field.labelKey) }));
      return true;
    } catch (error) {
      toast.error(offlineTextOr(error as Error, t("app.dialog.profile.saveError")));
      return false;
    }
  };
  return { saveField, saving: user.isPending || nutrition.isPending };
}
