import { View, type ViewProps } from "react-native";
import { cn, defaultRadius } from "./cn";

/** A surface without border. */
export function Paper({ className, ...rest }: ViewProps) {
  return <View {...rest} className={cn(defaultRadius("rounded-card", className), "bg-surface", className)} />;
}
