import { View } from "react-native";
import { LinearProgress } from "../../LinearProgress";
import { Num } from "../../Num";
import { Text } from "../../Text";
import type { Tint } from "./tint-classes";

interface ProgressRowProps {
  label: string;
  value: number;
  max?: number;
  tint?: Tint;
  suffix?: string;
}

export function ProgressRow({ label, value, max = 100, tint = "accent", suffix = "" }: ProgressRowProps) {
  const isAccent2 = tint === "accent2";
  return (
    <View className="gap-4">
      <View className="flex-row items-center justify-between gap-8">
        <Text tone="secondary" className="min-w-0 shrink text-14">
          {label}
        </Text>
        <Num className="font-semibold text-14">{`${value}${suffix}`}</Num>
      </View>
      <LinearProgress
        height={8}
        value={(value / max) * 100}
        barClassName={isAccent2 ? "bg-m-error" : "bg-brand"}
        trackClassName={isAccent2 ? "bg-m-error/20" : "bg-brand/20"}
      />
    </View>
  );
}
