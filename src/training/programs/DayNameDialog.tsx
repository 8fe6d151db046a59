import { useState } from "react";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Dialog } from "@/ui/Dialog";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";

interface DayNameDialogProps {
  open: boolean;
  /** Each opening begins with it. */
  initialName: string;
  busy: boolean;
  onClose: () => void;
  onSave: (name: string) => void;
}

const LONGEST_NAME = 120;

/** Gives a day of a program another name. */
export function DayNameDialog(props: DayNameDialogProps) {
  const { opening } = useRetainedValue(props.open);
  return <DayNameForm key={opening} {...props} />;
}

function DayNameForm({ open, initialName, busy, onClose, onSave }: DayNameDialogProps) {
  const { t } = useI18n();
  const [text, setText] = useState(initialName);
  const name = text.trim();
  const actions = (
    <>
      <Button variant="outlined" color="inherit" disabled={busy} onPress={onClose} className="flex-1 px-12">
        {t("common.cancel")}
      </Button>
      <Button
        variant="contained"
        disabled={busy || !name}
        onPress={() => onSave(name)}
        className="flex-1 px-12"
      >
        {t(busy ? "loading" : "common.save")}
      </Button>
    </>
  );
  return (
    <Dialog
      open={open}
      onClose={onClose}
      dismissable={!busy}
      isSaving={busy}
      title={t("mobile.dayEditor.renameDay")}
      actions={actions}
    >
      <TextField
        autoFocus
        label={t("mobile.dayEditor.dayName")}
        placeholder={t("mobile.dayEditor.dayNamePlaceholder")}
        value={text}
        onChangeText={setText}
        maxLength={LONGEST_NAME}
      />
    </Dialog>
  );
}
