import {
  localizedDosage,
  type SupplementPlanEntry,
  supplementTimingLabel,
} from "@/domain/nutrition/supplement-timings";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { ListGroup } from "@/ui/ListGroup";
import { Pressable } from "@/ui/Pressable";
import { SheetFooter } from "@/ui/sheet/SheetFooter";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { PillTile } from "./PillTile";
import { SupplementRow } from "./SupplementRow";
import { supplementName } from "./supplement-name";

function EntryRow({ entry, onPress }: { entry: SupplementPlanEntry; onPress: () => void }) {
  const { t, locale } = useI18n();
  const { supplement, dosage, notes, timing } = entry;
  return (
    <SupplementRow
      name={supplementName(supplement, locale)}
      details={[dosage || localizedDosage(supplement?.dosage, t), notes]}
      mark={supplementTimingLabel(t, timing)}
      nameLines={3}
      onPress={onPress}
    >
      <Icon n="ph-caret-right" s={16} mirrorInRtl className="text-chevron" />
    </SupplementRow>
  );
}

export interface SupplementEntryListProps {
  entries: readonly SupplementPlanEntry[];
  hint: string;
  onAdd: () => void;
  onOpen: (entry: SupplementPlanEntry) => void;
  onClose: () => void;
  onSave: () => void;
  canSave: boolean;
  saving: boolean;
}

/** The supplements of the edited plan. */
export function SupplementEntryList({
  entries,
  hint,
  onAdd,
  onOpen,
  onClose,
  onSave,
  canSave,
  saving,
}: SupplementEntryListProps) {
  const { t } = useI18n();
  const addLabel = t("supplementPlan.add");
  return (
    <>
      <SheetHead
        title={t("supplementPlan.title")}
        onClose={onClose}
        end={
          <IconButton
            n="ph-plus"
            s={18}
            size={36}
            accessibilityLabel={addLabel}
            onPress={onAdd}
            className="bg-m-primary/10"
            iconClassName="text-brand-text"
          />
        }
      />
      <SheetScroll className="flex-1" contentContainerClassName="gap-12 pb-16">
        <Text tone="secondary">{hint}</Text>
        {entries.length > 0 ? (
          <>
            <Text variant="caption" tone="secondary">
              {t("supplementPlan.count", { count: entries.length })}
            </Text>
            <ListGroup dividerInset={64} className="border border-border">
              {entries.map((entry) => (
                <EntryRow key={entry.supplementId} entry={entry} onPress={() => onOpen(entry)} />
              ))}
            </ListGroup>
            <Button
              variant="outlined"
              size="large"
              fullWidth
              startIcon="ph-plus"
              className="border border-m-muted/40 border-dashed bg-transparent"
              onPress={onAdd}
            >
              {addLabel}
            </Button>
          </>
        ) : (
          <Pressable
            accessibilityLabel={addLabel}
            accessibilityValue={spokenValue(t("supplementPlan.empty"))}
            onPress={onAdd}
            className="items-center gap-8 rounded-16 border border-m-muted/40 border-dashed px-16 py-24"
          >
            <PillTile size={52} />
            <Text tone="secondary">{t("supplementPlan.empty")}</Text>
            <Text tone="brand" className="font-semibold">
              {addLabel}
            </Text>
          </Pressable>
        )}
      </SheetScroll>
      <SheetFooter>
        <Button
          variant="contained"
          size="large"
          fullWidth
          className="rounded-full"
          disabled={!canSave || saving}
          onPress={onSave}
        >
          {t(saving ? "loading" : "save")}
        </Button>
      </SheetFooter>
    </>
  );
}
