import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "./cn";
import { useHasLargeFont } from "./font-scaling";

interface TextWithEndProps {
  end: ReactNode;
  /** Only applied while both are side by side. */
  className: string;
  children: ReactNode;
}

/**
 * A row's texts with an element at the end. With a large system font it moves below them: beside it, words would break.
 */
export function TextWithEnd({ end, className, children }: TextWithEndProps) {
  if (useHasLargeFont())
    return (
      <View className="min-w-0 flex-1 gap-4">
        {children}
        {end ? <View className="flex-row flex-wrap items-center gap-8">{end}</View> : null}
      </View>
    );
  return (
    <View className={cn("min-w-0 flex-1 flex-row items-center", className)}>
      <View className="min-w-0 flex-1 gap-2">{children}</View>
      {end}
    </View>
  );
}
