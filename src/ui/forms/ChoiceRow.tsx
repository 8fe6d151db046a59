import { View } from "react-native";
import { Text } from "../Text";
import { Chip } from "./Chip";

export interface ChoiceRowProps<Option extends string> {
  label: string;
  options: readonly Option[];
  /** May be none of the options: then no chip is chosen. */
  value: string | null | undefined;
  onChange: (option: Option) => void;
  labelFor: (option: Option) => string;
}

/** One value of a short list, each choice a chip. */
export function ChoiceRow<Option extends string>({
  label,
  options,
  value,
  onChange,
  labelFor,
}: ChoiceRowProps<Option>) {
  return (
    <View className="gap-8">
      <Text variant="label" tone="secondary">
        {label}
      </Text>
      <View className="flex-row flex-wrap gap-8">
        {options.map((option) => (
          <Chip
            key={option}
            label={labelFor(option)}
            selected={option === value}
            onPress={() => onChange(option)}
          />
        ))}
      </View>
    </View>
  );
}
