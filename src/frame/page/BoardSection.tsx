import { View, type ViewProps } from "react-native";

/** Cards that may be missing: without any, no empty place is left between the others. */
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
