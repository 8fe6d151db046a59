import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { Button } from "@/ui/Button";
import { Dialog } from "@/ui/Dialog";
import { useLeave, useUnsaved } from "@/ui/leaving/leave-guard";
import { Text } from "@/ui/Text";
import { TextField, type TextFieldProps } from "@/ui/TextField";
import { useOwnSave } from "@/ui/use-own-save";
import { FieldOptions } from "./FieldOptions";
import { checkEntry } from "./profile-entry";
import type { ProfileField } from "./profile-fields";

interface FieldEditorDialogProps {
  field: ProfileField;
  initialValue: string;
  saving: boolean;
  onCancel: () => void;
  /** Null clears the field. */
  onSave: (value: string | number | null) => void;
}

const INPUTS: Readonly<Record<"text" | "tel" | "textarea", TextFieldProps>> = {
  text: { autoComplete: "name", textContentType: "name" },
  tel: { autoComplete: "tel", textContentType: "telephoneNumber", keyboardType: "phone-pad" },
  textarea: { multiline: true, minRows: 3 },
};

function inputOf(field: Exclude<ProfileField, { type: "choice" }>, t: Translate): TextFieldProps {
  if (field.type !== "number") return INPUTS[field.type];
  return { numeric: true, decimal: field.decimals > 0, suffix: field.unitKey && t(field.unitKey) };
}

function useHint(field: ProfileField): string {
  const { t } = useI18n();
  if (field.type !== "number") return "";
  if (field.hintKey) return t(field.hintKey);
  const [lowest, highest] = field.range;
  return t("app.profile.hints.range", {
    lowest,
    highest,
    unit: field.unitKey ? t(field.unitKey) : "",
  }).trimEnd();
}

/** Edits one field of the profile. Each field needs its own `key`, because the input must not move to another one. */
export function FieldEditorDialog({
  field,
  initialValue,
  saving,
  onCancel,
  onSave,
}: FieldEditorDialogProps): ReactNode {
  const { t } = useI18n();
  const [typed, setTyped] = useState(initialValue);
  const [problem, setProblem] = useState("");
  const { isLocked, save: saveValue } = useOwnSave(saving, onSave);
  const hint = useHint(field);
  const leave = useLeave();
  useUnsaved(field.type === "textarea" && typed !== initialValue, saving);

  const change = (next: string) => {
    setTyped(next);
    setProblem("");
  };
  const save = () => {
    const checked = checkEntry(field, typed, t);
    if ("problem" in checked) setProblem(t(checked.problem, checked.params));
    else saveValue(checked.value);
  };

  return (
    <Dialog
      open
      onClose={() => leave(onCancel)}
      title={t(field.labelKey)}
      isSaving={isLocked}
      actions={
        <View className="w-full flex-row gap-8">
          <Button variant="outlined" color="inherit" className="flex-1 px-12" onPress={onCancel}>
            {t("app.dialog.common.cancel")}
          </Button>
          <Button variant="contained" className="flex-1 px-12" loading={saving} onPress={save}>
            {t("app.dialog.common.save")}
          </Button>
        </View>
      }
    >
      {hint ? (
        <Text tone="secondary" className="mb-12 text-14">
          {hint}
        </Text>
      ) : null}
      {field.type === "choice" ? (
        <FieldOptions field={field} value={typed} onChange={change} />
      ) : (
        <TextField
          {...inputOf(field, t)}
          autoFocus
          value={typed}
          onChangeText={change}
          accessibilityLabel={t(field.labelKey)}
          error={problem !== ""}
        />
      )}
      {/* Its room is always there, so that the dialog doesn't jump. */}
      <Text tone="error" aria-live="polite" className="mt-6 min-h-20 text-13">
        {problem}
      </Text>
    </Dialog>
  );
}
