import { ScrollView, View } from "react-native";
import { cn } from "../../cn";
import { haptics } from "../../haptics";
import { Pressable } from "../../Pressable";
import { Text } from "../../Text";

/** A style, because in browsers a class doesn't keep a scroller from filling its column. */
const OWN_HEIGHT = { flexGrow: 0, flexShrink: 0 };

export interface FilterChipOption<Value extends string = string> {
  value: Value;
  label: string;
  /** Shown after the label, even if it is 0. */
  count?: number;
}

export interface FilterChipsProps<Value extends string> {
  options: readonly FilterChipOption<NoInfer<Value>>[];
  value: Value;
  onChange: (value: Value) => void;
}

function Count({ count, selected }: { count: number; selected: boolean }) {
  return (
    <View
      className={cn(
        "min-w-20 items-center rounded-full px-6 py-1",
        selected ? "bg-m-on-primary/20" : "bg-m-action",
      )}
    >
      <Text className={cn("font-semibold text-12", selected ? "text-m-on-primary" : "text-m-muted")}>
        {count}
      </Text>
    </View>
  );
}

/** Filter chips above a staff list, one of which is selected. */
export function FilterChips<Value extends string>({ options, value, onChange }: FilterChipsProps<Value>) {
  const choose = (next: Value) => {
    if (next !== value) haptics.selection();
    onChange(next);
  };
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityRole="tablist"
      style={OWN_HEIGHT}
      // The first chip is aligned with the page's texts, while the others scroll out to the screen's edge. Above and
      // below there is room for the touch area and the focus outline.
      className="-mx-16 -my-6"
      contentContainerClassName="gap-4 px-16 py-6"
    >
      {options.map((option) => {
        const selected = option.value === value;
        return (
          <Pressable
            key={option.value}
            feedback="none"
            accessibilityRole="tab"
            accessibilityState={{ selected }}
            hitSlop={{ top: 6, bottom: 6 }}
            onPress={() => choose(option.value)}
            className={cn(
              "min-h-32 flex-row items-center gap-6 rounded-full border px-12 py-4",
              selected ? "border-m-primary bg-m-primary" : "border-m-divider bg-m-paper",
            )}
          >
            <Text
              className={cn(
                "text-12",
                selected ? "font-semibold text-m-on-primary" : "font-medium text-m-text",
              )}
            >
              {option.label}
            </Text>
            {option.count === undefined ? null : <Count count={option.count} selected={selected} />}
          </Pressable>
        );
      })}
    </ScrollView>
  );
}
