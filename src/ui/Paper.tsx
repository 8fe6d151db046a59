import { View, type ViewProps } from "react-native";
import { cn, ownRadius } from "./cn";

/** A surface without border. */
export function Paper({ className, ...rest }: ViewProps) {
  return <View {...rest} className={cn(ownRadius("rounded-card", className), "bg-surface", className)} />;
}
