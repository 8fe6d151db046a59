import { ScrollView, View } from "react-native";
import {
  localizedDosage,
  SUPPLEMENT_TIMINGS,
  type SupplementPlanEntry,
  supplementTimingLabel,
} from "@/domain/nutrition/supplement-timings";
import { factsOnOneLine } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { supplementName } from "@/nutrition/supplements/supplement-name";
import { Chip } from "@/ui/forms/Chip";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { useTabInView } from "@/ui/tabs/use-tab-in-view";

interface EntryRowProps {
  entry: SupplementPlanEntry;
  isExpanded: boolean;
  onToggle: () => void;
  /** Called with the changed fields only. */
  onChange: (fields: Partial<SupplementPlanEntry>) => void;
  onRemove: () => void;
}

interface TimingChipsProps {
  timing: SupplementPlanEntry["timing"];
  onChange: (timing: SupplementPlanEntry["timing"]) => void;
}

function TimingChips({ timing, onChange }: TimingChipsProps) {
  const { t } = useI18n();
  const { strip, measure } = useTabInView(timing, SUPPLEMENT_TIMINGS.length);
  return (
    <ScrollView
      {...strip}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      // A scroll view clips touches, too: the padding makes room for the chips' `hitSlop`.
      className="-my-6"
      contentContainerClassName="gap-8 py-6"
    >
      {SUPPLEMENT_TIMINGS.map((one) => (
        <View key={one} onLayout={measure(one)}>
          <Chip
            label={supplementTimingLabel(t, one)}
            selected={one === timing}
            onPress={() => onChange(one)}
          />
        </View>
      ))}
    </ScrollView>
  );
}

/** A supplement of a plan. Opened, it can be changed. */
export function EntryRow({ entry, isExpanded, onToggle, onChange, onRemove }: EntryRowProps) {
  const { t, locale } = useI18n();
  const { supplement, dosage, timing, notes } = entry;
  const name = supplementName(supplement, locale);
  const details = [localizedDosage(dosage || supplement?.dosage, t), supplementTimingLabel(t, timing)];
  return (
    <View className="rounded-12 border border-m-divider">
      <Pressable
        pressScale="none"
        accessibilityLabel={name}
        accessibilityValue={spokenValue(...details)}
        aria-expanded={isExpanded}
        onPress={onToggle}
        className="min-h-56 flex-row items-center gap-10 px-12 py-8"
      >
        <Icon n="ph-pill" s={20} className="text-brand-text" />
        <View className="min-w-0 flex-1">
          <Text numberOfLines={1} className="font-semibold text-15">
            {name}
          </Text>
          <Text tone="secondary" numberOfLines={2} className="text-13">
            {factsOnOneLine(details)}
          </Text>
        </View>
        <Icon n={isExpanded ? "ph-caret-up" : "ph-caret-down"} s={16} className="text-m-muted" />
      </Pressable>
      {isExpanded ? (
        <View className="gap-12 px-12 pb-12">
          <TextField
            size="small"
            label={t("supplementPlan.dose")}
            placeholder={supplement?.dosage || t("supplementPlan.dosePlaceholder")}
            maxLength={80}
            value={dosage}
            onChangeText={(text) => onChange({ dosage: text })}
          />
          <TimingChips timing={timing} onChange={(chosen) => onChange({ timing: chosen })} />
          <TextField
            size="small"
            label={t("supplementPlan.notes")}
            placeholder={t("supplementPlan.notesPlaceholder")}
            maxLength={200}
            value={notes}
            onChangeText={(text) => onChange({ notes: text })}
          />
          <AdminButton variant="destructiveGhost" size="sm" startIcon="ph-trash" onPress={onRemove}>
            {t("supplementPlan.remove")}
          </AdminButton>
        </View>
      ) : null}
    </View>
  );
}
