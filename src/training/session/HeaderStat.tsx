import { View } from "react-native";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";

interface HeaderStatProps {
  label: string;
  value: string;
  unit?: string;
}

/** A figure of the workout in progress, below its label. */
export const HeaderStat = ({ label, value, unit }: HeaderStatProps) => (
  <View className="min-w-0 flex-1 items-center">
    <Text tone="secondary" numberOfLines={1} className="text-12">
      {label}
    </Text>
    <View className="max-w-full flex-row items-baseline gap-4">
      <Num size="md" numberOfLines={1} adjustsFontSizeToFit className="shrink">
        {value}
      </Num>
      {unit ? (
        <Text tone="secondary" className="text-12">
          {unit}
        </Text>
      ) : null}
    </View>
  </View>
);
