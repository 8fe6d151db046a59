import { useState } from "react";
import { trainingDayDisplayName } from "@/domain/training/training-form";
import { useI18n } from "@/i18n/provider";
import { FormSheet } from "@/ui/sheet/FormSheet";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";

export interface RenamedDay {
  day: number;
  /** Its own name; empty for a day that goes by its number. */
  name: string;
}

interface RenameTrainingDaySheetProps {
  /** The sheet is open while there is one. */
  target: RenamedDay | null;
  onClose: () => void;
  onRename: (day: number, name: string) => void;
}

/** Gives a training day a name of its own, or removes that. */
export function RenameTrainingDaySheet({ target, ...props }: RenameTrainingDaySheetProps) {
  const { shown, opening } = useRetainedValue(target);
  return shown && <RenameForm key={opening} open={target !== null} opened={shown} {...props} />;
}

interface RenameFormProps extends Omit<RenameTrainingDaySheetProps, "target"> {
  open: boolean;
  opened: RenamedDay;
}

function RenameForm({ open, opened: { day, name }, onClose, onRename }: RenameFormProps) {
  const { t } = useI18n();
  const [draft, setDraft] = useState(name);
  const save = () => {
    onRename(day, draft);
    onClose();
  };
  return (
    <FormSheet
      open={open}
      onClose={onClose}
      title={t("plans.editor.renameDayTitle")}
      primaryLabel={t("save")}
      onPrimary={save}
    >
      <TextField
        autoFocus
        selectTextOnFocus
        label={t("plans.editor.dayNameLabel")}
        placeholder={t("plans.editor.dayNamePlaceholder", { day: trainingDayDisplayName(day, [], t) })}
        value={draft}
        onChangeText={setDraft}
        returnKeyType="done"
        onSubmitEditing={save}
      />
    </FormSheet>
  );
}
