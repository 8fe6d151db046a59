import { View } from "react-native";
import { cn } from "../cn";

export function Divider({ vertical = false, className }: { vertical?: boolean; className?: string }) {
  return <View className={cn("self-stretch bg-m-divider", vertical ? "w-1" : "h-1", className)} />;
}
