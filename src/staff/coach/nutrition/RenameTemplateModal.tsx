import { useState } from "react";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";

interface RenameTemplateModalProps {
  open: boolean;
  onClose: () => void;
  name: string;
  onRename: (name: string) => void;
}

export function RenameTemplateModal(props: RenameTemplateModalProps) {
  const { shown, opening } = useRetainedValue(props.open);
  return shown && <NameForm key={opening} {...props} />;
}

function NameForm({ open, onClose, name, onRename }: RenameTemplateModalProps) {
  const { t } = useI18n();
  const [text, setText] = useState(name);
  const typed = text.trim();
  return (
    <AdminModal
      open={open}
      onClose={onClose}
      title={t("coach.nutrition.edit")}
      footer={
        <AdminButton
          variant="primary"
          size="full"
          disabled={!typed}
          onPress={() => {
            onRename(typed);
            onClose();
          }}
        >
          {t("save")}
        </AdminButton>
      }
    >
      <TextField label={t("coach.nutrition.name")} value={text} onChangeText={setText} />
    </AdminModal>
  );
}
