import { useState } from "react";
import type { Food } from "@/domain/nutrition/records";
import { useFlagFoodForReview } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { TextField } from "@/ui/TextField";
import { EditorSheet } from "../../../directory/EditorSheet";
import type { RecordSheetProps } from "../../../directory/use-directory";
import { useSaving } from "../../../directory/use-saving";

/** Flags a food for another review, with a reason. */
export function FlagDialog({ record: food, ...sheet }: RecordSheetProps<Food>) {
  const { t } = useI18n();
  const [flagReason, setFlagReason] = useState(food.flagReason ?? "");
  const flag = useFlagFoodForReview();
  const { isSaving, save } = useSaving(sheet);
  return (
    <EditorSheet
      {...sheet}
      title={t("sa.aiContext.flagForReview")}
      canSave={flagReason !== ""}
      isChanged={flagReason !== (food.flagReason ?? "")}
      isSaving={isSaving}
      onSave={() => save(() => flag.mutateAsync({ id: food.id ?? "", flagReason }))}
    >
      <TextField label={t("sa.aiContext.flagReason")} value={flagReason} onChangeText={setFlagReason} />
    </EditorSheet>
  );
}
