import { useState } from "react";
import { View } from "react-native";
import type { Supplement } from "@/domain/nutrition/records";
import { normalizeSupplementTiming, type SupplementPlanEntry } from "@/domain/nutrition/supplement-timings";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Text } from "@/ui/Text";
import { CataloguePicker } from "./CataloguePicker";
import { EntryRow } from "./EntryRow";
import type { useCoachSupplementCatalogue } from "./use-coach-supplement-catalogue";

interface SupplementPlanEditorProps {
  entries: readonly SupplementPlanEntry[];
  /** Called with the whole new list. */
  onChange: (entries: SupplementPlanEntry[]) => void;
  offer: ReturnType<typeof useCoachSupplementCatalogue>;
}

/** Puts a plan's supplements together, in the order in which they were added. */
export function SupplementPlanEditor({ entries, onChange, offer }: SupplementPlanEditorProps) {
  const { t } = useI18n();
  const [expandedId, setExpandedId] = useState<string | null>(null);
  const [isPicking, setIsPicking] = useState(false);
  const pick = (supplement: Supplement) => {
    const supplementId = supplement.id ?? "";
    const timing = normalizeSupplementTiming(supplement.timing);
    onChange([...entries, { supplementId, supplement, dosage: supplement.dosage ?? "", timing, notes: "" }]);
    setExpandedId(supplementId);
    setIsPicking(false);
  };
  return (
    <View className="gap-8">
      {entries.length === 0 && !isPicking ? (
        <Text tone="secondary" className="text-14">
          {t("supplementPlan.empty")}
        </Text>
      ) : null}
      {entries.map((entry) => {
        const { supplementId } = entry;
        const isThis = (other: SupplementPlanEntry) => other.supplementId === supplementId;
        return (
          <EntryRow
            key={supplementId}
            entry={entry}
            isExpanded={supplementId === expandedId}
            onToggle={() => setExpandedId(supplementId === expandedId ? null : supplementId)}
            onChange={(fields) =>
              onChange(entries.map((other) => (isThis(other) ? { ...other, ...fields } : other)))
            }
            onRemove={() => onChange(entries.filter((other) => !isThis(other)))}
          />
        );
      })}
      {isPicking ? (
        <CataloguePicker
          offer={offer}
          chosenIds={new Set(entries.map(({ supplementId }) => supplementId))}
          onPick={pick}
          onClose={() => setIsPicking(false)}
        />
      ) : (
        <AdminButton startIcon="ph-plus" onPress={() => setIsPicking(true)}>
          {t("supplementPlan.add")}
        </AdminButton>
      )}
    </View>
  );
}
