import { useState } from "react";
import { View } from "react-native";
import {
  localizedDosage,
  SUPPLEMENT_TIMINGS,
  type SupplementPlanEntry,
  supplementTimingLabel,
} from "@/domain/nutrition/supplement-timings";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/forms/Chip";
import { SheetFooter } from "@/ui/sheet/SheetFooter";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { PillTile } from "./PillTile";
import { supplementName } from "./supplement-name";

interface SupplementEntryEditorProps {
  entry: SupplementPlanEntry;
  isNew: boolean;
  onBack: () => void;
  onConfirm: (entry: SupplementPlanEntry) => void;
  onRemove: () => void;
}

/** How much of a supplement is taken, and when. */
export function SupplementEntryEditor({
  entry,
  isNew,
  onBack,
  onConfirm,
  onRemove,
}: SupplementEntryEditorProps) {
  const { t, locale } = useI18n();
  const [draft, setDraft] = useState(entry);
  const change = (changes: Partial<SupplementPlanEntry>) => setDraft((before) => ({ ...before, ...changes }));
  const { supplement } = entry;
  return (
    <>
      <SheetHead
        title={t(isNew ? "supplementPlan.add" : "supplementPlan.title")}
        onBack={onBack}
        isUnsaved={draft.dosage !== entry.dosage || draft.notes !== entry.notes}
      />
      <SheetScroll className="flex-1" contentContainerClassName="gap-16 pb-16">
        <View className="items-center gap-8 pt-4">
          <PillTile size={64} />
          <Text variant="h6" numberOfLines={2} className="text-center">
            {supplementName(supplement, locale)}
          </Text>
          {supplement?.brand ? (
            <Text tone="secondary" numberOfLines={1} className="text-13">
              {supplement.brand}
            </Text>
          ) : null}
        </View>
        <TextField
          label={t("supplementPlan.dose")}
          placeholder={localizedDosage(supplement?.dosage, t) || t("supplementPlan.dosePlaceholder")}
          value={draft.dosage}
          onChangeText={(dosage) => change({ dosage })}
          maxLength={80}
        />
        <View className="gap-8">
          <Text variant="label" tone="secondary">
            {t("supplementPlan.timing")}
          </Text>
          <View className="flex-row flex-wrap gap-8">
            {SUPPLEMENT_TIMINGS.map((timing) => (
              <Chip
                key={timing}
                label={supplementTimingLabel(t, timing)}
                selected={draft.timing === timing}
                onPress={() => change({ timing })}
              />
            ))}
          </View>
        </View>
        <TextField
          label={t("supplementPlan.notes")}
          placeholder={t("supplementPlan.notesPlaceholder")}
          value={draft.notes}
          onChangeText={(notes) => change({ notes })}
          maxLength={200}
        />
      </SheetScroll>
      <SheetFooter>
        <View className="gap-8">
          <Button
            variant="contained"
            size="large"
            fullWidth
            className="rounded-full"
            onPress={() => onConfirm(draft)}
          >
            {t(isNew ? "supplementPlan.addToPlan" : "supplementPlan.update")}
          </Button>
          {isNew ? null : (
            <Button
              variant="tonal"
              color="error"
              size="large"
              fullWidth
              className="rounded-full"
              startIcon="ph-trash"
              onPress={onRemove}
            >
              {t("supplementPlan.remove")}
            </Button>
          )}
        </View>
      </SheetFooter>
    </>
  );
}
