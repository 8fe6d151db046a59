import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "./cn";
import { useHasLargeLetters } from "./room-for-letters";

interface TextWithEndProps {
  end: ReactNode;
  /** Spaces the two as long as they stand side by side. */
  className: string;
  children: ReactNode;
}

/**
 * The texts of a row and what stands at its end. Where letters are large it stands below them: beside it, words would
 * be torn apart.
 */
export function TextWithEnd({ end, className, children }: TextWithEndProps) {
  if (useHasLargeLetters())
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
