import { createContext, type ReactNode, useContext, useId } from "react";
import { View } from "react-native";
import { cn } from "../cn";
import { Text } from "../Text";

interface FieldPartProps {
  children?: ReactNode;
  className?: string;
}

const LabelContext = createContext<string | undefined>(undefined);

/** The id of the label that names the input in the same field. */
export const useLabelId = (): string | undefined => useContext(LabelContext);

/** Holds a label and its input. */
export function Field({ children, className }: FieldPartProps) {
  return (
    <LabelContext value={useId()}>
      <View className={cn("gap-4 self-stretch", className)}>{children}</View>
    </LabelContext>
  );
}

export function Label({ children, className }: FieldPartProps) {
  return (
    <Text nativeID={useLabelId()} className={cn("font-medium text-13 text-m-text", className)}>
      {children}
    </Text>
  );
}
