import { ScrollView } from "react-native";
import { Chip } from "@/ui/forms/Chip";

interface FilterChipRowProps<Value extends string> {
  /** The one without a value stands for all. */
  options: readonly { value: NoInfer<Value> | null; label: string }[];
  value: Value | null;
  onChange: (value: Value | null) => void;
}

/** Filters for a list of reports. One is always selected: a second press on it changes nothing. */
export const FilterChipRow = <Value extends string>({
  options,
  value,
  onChange,
}: FilterChipRowProps<Value>) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    accessibilityRole="tablist"
    // A scroll view clips touches, too: the padding makes room for the chips' `hitSlop`.
    className="-mx-16 -my-10 grow-0"
    contentContainerClassName="gap-8 px-16 py-10"
  >
    {options.map((option) => (
      <Chip
        key={option.value ?? "all"}
        size="small"
        label={option.label}
        selected={option.value === value}
        accessibilityRole="tab"
        onPress={() => onChange(option.value)}
      />
    ))}
  </ScrollView>
);
