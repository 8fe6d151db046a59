import { useState } from "react";
import type { Supplement } from "@/domain/nutrition/records";
import { supplementListFrom } from "@/domain/nutrition/supplements";
import { useQueryStatus } from "@/hooks/query-status";
import { useSaSupplements } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminModal } from "@/ui/staff/AdminModal";
import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";
import { Segmented } from "@/ui/staff/Segmented";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { CatalogList, type CategoryFilter } from "./CatalogList";
import { CoachMySupplementsPanel } from "./CoachMySupplementsPanel";
import { CoachSupplementDetailModal } from "./CoachSupplementDetailModal";

export const CATALOGUE = { scope: "catalog", take: 100 };

type Write = (supplement: Supplement) => Promise<boolean>;

interface CoachSupplementPickerModalProps {
  open: boolean;
  onClose: () => void;
  assignedIds: ReadonlySet<string>;
  isBusy: (id: string) => boolean;
  /** Both resolve to whether the change was stored. A failure has been shown by then. */
  onAdd: Write;
  onRemove: Write;
}

/** Puts supplements into a client's plan. Each opening begins with the whole catalogue. */
export function CoachSupplementPickerModal(props: CoachSupplementPickerModalProps) {
  const { shown, opening } = useRetainedValue(props.open);
  return shown && <SupplementPicker key={opening} {...props} />;
}

function SupplementPicker({
  open,
  onClose,
  assignedIds,
  isBusy,
  onAdd,
  onRemove,
}: CoachSupplementPickerModalProps) {
  const { t } = useI18n();
  const [scope, setScope] = useState<"catalog" | "mine">("catalog");
  const [query, setQuery] = useState("");
  const [category, setCategory] = useState<CategoryFilter>("all");
  const { opened: detailed, open: openDetail, close: closeDetail } = useDisclosure<Supplement>();
  const catalogue = useSaSupplements(CATALOGUE, { enabled: open && scope === "catalog" });
  const { isUnknown, isFailed, isRetrying, retry } = useQueryStatus({ catalogue });
  const library = supplementListFrom(catalogue.data);
  const shown = useRetainedValue(detailed).shown;
  const actions = {
    assignedIds,
    isBusy,
    onAdd: (supplement: Supplement) => void onAdd(supplement),
    onRemove: (supplement: Supplement) => void onRemove(supplement),
    onOpenDetail: openDetail,
  };
  const finish = (write: Write) => async (supplement: Supplement) => {
    if (await write(supplement)) closeDetail();
  };

  const available = isUnknown ? undefined : t("coach.planSupplements.available", { count: library.length });
  const catalog = () => {
    if (isFailed)
      return (
        <LoadFailed
          text={t("coach.planSupplements.loadError")}
          onRetry={() => void retry()}
          retrying={isRetrying}
        />
      );
    if (isUnknown) return <AdminSkeleton height={96} />;
    return (
      <CatalogList
        library={library}
        query={query}
        setQuery={setQuery}
        category={category}
        setCategory={setCategory}
        {...actions}
      />
    );
  };
  return (
    <>
      <AdminModal
        open={open}
        onClose={onClose}
        title={t("coach.planSupplements.addTitle")}
        description={scope === "catalog" ? available : t("coach.planSupplements.mySubtitle")}
      >
        <Segmented
          value={scope}
          onValueChange={setScope}
          options={[
            { value: "catalog", label: t("coach.planSupplements.tabCatalog") },
            { value: "mine", label: t("coach.planSupplements.tabMine") },
          ]}
        />
        {scope === "mine" ? <CoachMySupplementsPanel enabled={open} {...actions} /> : catalog()}
      </AdminModal>
      <CoachSupplementDetailModal
        open={open && detailed !== null}
        supplement={shown}
        onClose={closeDetail}
        isAssigned={assignedIds.has(shown?.id ?? "")}
        isPending={isBusy(shown?.id ?? "")}
        onAdd={finish(onAdd)}
        onRemove={finish(onRemove)}
      />
    </>
  );
}
