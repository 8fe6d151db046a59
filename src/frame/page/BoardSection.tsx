import { View, type ViewProps } from "react-native";

/** A section of optional cards. Without any it renders nothing, so that no gap is left between the others. */
export function BoardSection({
  children,
  className,
  style,
}: Pick<ViewProps, "children" | "className" | "style">) {
  if (children === undefined || children === null || children === false) return null;
  return (
    <View className={className} style={style}>
      {children}
    </View>
  );
}
