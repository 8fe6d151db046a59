import { Children, isValidElement, type ReactNode } from "react";
import { View } from "react-native";

export interface AdminFieldGridProps {
  /** Two fields stand side by side. */
  pair?: boolean;
  children?: ReactNode;
}

export function AdminFieldGrid({ pair = false, children }: AdminFieldGridProps) {
  const fields = Children.toArray(children);
  if (!pair) return <View className="gap-12">{fields}</View>;
  return (
    <View className="flex-row flex-wrap justify-between gap-y-12">
      {fields.map((field, index) => (
        <View key={isValidElement(field) ? field.key : index} className="w-[48.5%]">
          {field}
        </View>
      ))}
    </View>
  );
}
