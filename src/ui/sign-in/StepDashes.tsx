import { View } from "react-native";
import { cn } from "../cn";

/** The progress of a flow: the current step and those before it are filled. */
export function StepDashes({ count, index }: { count: number; index: number }) {
  return (
    <View className="flex-row items-center gap-6">
      {Array.from({ length: count }, (_, step) => (
        <View
          key={step}
          className={cn("h-4 flex-1 rounded-8", step <= index ? "bg-m-primary" : "bg-m-selected")}
        />
      ))}
    </View>
  );
}
