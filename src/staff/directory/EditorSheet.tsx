import type { ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminDrawer } from "@/ui/staff/AdminDrawer";
import { AdminModal } from "@/ui/staff/AdminModal";

interface EditorSheetProps {
  open: boolean;
  onClose: () => void;
  title: string;
  /** Long forms take the whole height. */
  full?: boolean;
  canSave?: boolean;
  /** There is unsaved input: closing asks first. Dialogs for one or two values don't need that. */
  isChanged?: boolean;
  isSaving: boolean;
  onSave: () => void;
  children: ReactNode;
}

/** Holds the fields of a record, and the buttons that save or drop what was typed. */
export function EditorSheet({
  full = false,
  canSave = true,
  isChanged = false,
  isSaving,
  onSave,
  ...sheet
}: EditorSheetProps) {
  const { t } = useI18n();
  const Sheet = full ? AdminDrawer : AdminModal;
  return (
    <Sheet
      {...sheet}
      isSaving={isSaving}
      isUnsaved={isChanged}
      footer={
        <View className="flex-row gap-10">
          <AdminButton onPress={sheet.onClose}>{t("cancel")}</AdminButton>
          <AdminButton variant="primary" disabled={isSaving || !canSave} onPress={onSave}>
            {t(isSaving ? "loading" : "save")}
          </AdminButton>
        </View>
      }
    />
  );
}
