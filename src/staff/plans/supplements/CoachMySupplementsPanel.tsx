import { useState } from "react";
import { View } from "react-native";
import type { Supplement } from "@/domain/nutrition/records";
import { supplementListFrom } from "@/domain/nutrition/supplements";
import { localizedName } from "@/domain/replies";
import { useDebouncedValue } from "@/hooks/debounced-value";
import { useQueryStatus } from "@/hooks/query-status";
import { useDeleteSaSupplement, useSaSupplements } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminEmptyState } from "@/ui/staff/AdminEmptyState";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { NewSupplementModal } from "./NewSupplementModal";
import { SupplementRow } from "./SupplementRow";
import { SupplementSearchInput } from "./SupplementSearchInput";
import type { SupplementListActions } from "./supplement-actions";

interface CoachMySupplementsPanelProps extends SupplementListActions {
  enabled: boolean;
}

/** The coach's own supplements: to add to a plan, to create and to delete. */
export function CoachMySupplementsPanel({
  enabled,
  assignedIds,
  isBusy,
  ...actions
}: CoachMySupplementsPanelProps) {
  const { t, locale } = useI18n();
  const [text, setText] = useState("");
  const search = useDebouncedValue(text.trim(), 300);
  const list = useSaSupplements({ scope: "mine", take: 100, ...(search && { search }) }, { enabled });
  const { isUnknown, isFailed, isRetrying, retry } = useQueryStatus({ list });
  const { isOpen: isCreating, open: create, close: closeForm } = useDisclosure();
  const { opened: deleted, open: askToDelete, close: closeQuestion } = useDisclosure<Supplement>();
  const asked = useRetainedValue(deleted).shown;
  const removal = useDeleteSaSupplement({
    onSuccess: () => toast.success(t("coach.planSupplements.myDeleted")),
    onError: () => toast.error(t("coach.planSupplements.myDeleteError")),
  });
  const supplements = supplementListFrom(list.data);

  const rows = () => {
    if (isFailed)
      return (
        <LoadFailed
          text={t("coach.planSupplements.loadError")}
          onRetry={() => void retry()}
          retrying={isRetrying}
        />
      );
    if (isUnknown)
      return (
        <Text tone="secondary" className="py-24 text-center">
          {t("loading")}
        </Text>
      );
    if (supplements.length === 0)
      return (
        <AdminEmptyState
          icon="ph-pill"
          title={t(search ? "coach.planSupplements.noMatches" : "coach.planSupplements.myEmpty")}
        />
      );
    return (
      <View className="gap-10">
        {supplements.map((supplement) => (
          <SupplementRow
            key={supplement.id}
            item={supplement}
            tone="mine"
            isAssigned={assignedIds.has(supplement.id ?? "")}
            isPending={isBusy(supplement.id ?? "")}
            extraActions={
              <AdminIconButton
                icon="ph-trash"
                label={t("delete")}
                variant="ghost"
                tone="danger"
                size={32}
                disabled={removal.isPending}
                onPress={() => askToDelete(supplement)}
              />
            }
            {...actions}
          />
        ))}
      </View>
    );
  };

  return (
    <>
      <SupplementSearchInput value={text} onChange={setText} />
      <AdminButton variant="primary" startIcon="ph-plus" onPress={() => create(true)}>
        {t("coach.planSupplements.myNew")}
      </AdminButton>
      {rows()}
      <NewSupplementModal open={isCreating} onClose={closeForm} />
      <DeleteConfirmModal
        open={deleted !== null}
        onClose={closeQuestion}
        onConfirm={() => deleted?.id && removal.mutate(deleted.id, { onSuccess: closeQuestion })}
        pending={removal.isPending}
        title={t("delete")}
        message={t("coach.supplements.deleteConfirm", {
          name: localizedName(asked?.name, locale) || (asked?.id ?? ""),
        })}
      />
    </>
  );
}
