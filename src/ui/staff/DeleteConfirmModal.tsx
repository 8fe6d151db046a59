import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Text } from "../Text";
import { AdminButton } from "./AdminButton";
import { AdminModal } from "./AdminModal";
import { EffectList } from "./EffectList";

export interface DeleteConfirmModalProps {
  open: boolean;
  onClose: () => void;
  /** It isn't awaited, and errors aren't caught: pass `mutate`, not `mutateAsync`. */
  onConfirm: () => void;
  /** The deletion is in progress. */
  pending?: boolean;
  /** It can't be closed now. */
  locked?: boolean;
  title: string;
  message: string;
  /** Further consequences of the deletion. */
  effects?: readonly string[];
  cancelLabel?: string;
  confirmLabel?: string;
}

/** The confirmation of a deletion. It stays open until its owner closes it. */
export function DeleteConfirmModal({
  open,
  onClose,
  onConfirm,
  pending = false,
  locked,
  title,
  message,
  effects,
  cancelLabel,
  confirmLabel,
}: DeleteConfirmModalProps) {
  const { t } = useI18n();
  const footer = (
    <View className="flex-row">
      <AdminButton disabled={pending} onPress={onClose}>
        {cancelLabel ?? t("cancel")}
      </AdminButton>
      <AdminButton variant="destructive" startIcon="ph-trash" disabled={pending} onPress={() => onConfirm()}>
        {pending ? t("loading") : (confirmLabel ?? t("delete"))}
      </AdminButton>
    </View>
  );
  return (
    <AdminModal open={open} onClose={onClose} locked={locked} title={title} footer={footer}>
      <Text className="text-14">{message}</Text>
      {effects ? <EffectList lines={effects} /> : null}
    </AdminModal>
  );
}
