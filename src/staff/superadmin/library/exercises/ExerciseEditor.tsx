import { changedExercise, exerciseToForm, newExercise } from "@/domain/staff/console-catalogue";
import type { Exercise } from "@/domain/training/records";
import { useRecordForm } from "@/hooks/record-form";
import { useCreateSaExercise, useUpdateSaExercise } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { TextField } from "@/ui/TextField";
import { EditorSheet } from "../../../directory/EditorSheet";
import type { EditorProps } from "../../../directory/use-directory";
import { useSaving } from "../../../directory/use-saving";
import { NameFields } from "../NameFields";

const TEXTS = [
  ["category", "adminx.category"],
  ["bodyPart", "adminx.bodyPart"],
  ["equipment", "adminx.equipment"],
  ["difficulty", "recipes.fDifficulty"],
] as const;

/** Adds an exercise to the library, or corrects one. */
export function ExerciseEditor({ record: exercise, ...sheet }: EditorProps<Exercise>) {
  const { t } = useI18n();
  const form = useRecordForm(exercise && exerciseToForm(exercise), exerciseToForm({}));
  const { fields, change } = form;
  const create = useCreateSaExercise();
  const update = useUpdateSaExercise();
  const { isSaving, save } = useSaving(sheet);

  const send = () =>
    form.send({
      make: (all) => create.mutateAsync(newExercise(all)),
      change: (changes) =>
        update.mutateAsync({ id: exercise?.id ?? "", ...changedExercise(fields, changes, exercise ?? {}) }),
    });
  return (
    <EditorSheet
      {...sheet}
      title={t(exercise ? "edit" : "adminx.newExercise")}
      canSave={fields.nameEn.trim() !== ""}
      isChanged={form.isChanged}
      isSaving={isSaving}
      onSave={() => save(send)}
    >
      <NameFields fields={fields} change={change} />
      {TEXTS.map(([field, label]) => (
        <TextField
          key={field}
          label={t(label)}
          value={fields[field]}
          onChangeText={(text) => change({ [field]: text })}
          autoComplete="off"
          autoCapitalize="none"
        />
      ))}
    </EditorSheet>
  );
}
