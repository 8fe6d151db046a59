import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "./cn";

export function CardContent({ className, children }: { className?: string; children?: ReactNode }) {
  return <View className={cn("p-16", className)}>{children}</View>;
}
