import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";

interface StepMarkerProps {
  number: number;
  label: string;
  isActive: boolean;
}

/** One step of a form that has several. */
export const StepMarker = ({ number, label, isActive }: StepMarkerProps) => (
  <View aria-current={isActive ? "step" : undefined} className="min-w-0 shrink flex-row items-center gap-8">
    <View
      className={cn(
        "size-24 items-center justify-center rounded-full",
        isActive ? "bg-m-primary" : "bg-m-action",
      )}
    >
      <Num
        tone="inherit"
        className={cn("text-center font-bold text-12", isActive ? "text-m-on-primary" : "text-m-muted")}
      >
        {number}
      </Num>
    </View>
    <Text
      tone="inherit"
      numberOfLines={1}
      className={cn("shrink font-semibold text-12 uppercase", isActive ? "text-brand-text" : "text-m-muted")}
    >
      {label}
    </Text>
  </View>
);
