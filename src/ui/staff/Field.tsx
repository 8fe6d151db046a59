import { type ReactNode, useContext, useId, useLayoutEffect, useState } from "react";
import { View } from "react-native";
import { cn } from "../cn";
import { FieldLabelContext } from "../field-label";
import { Text } from "../Text";
import { textOf } from "../text-of";

interface FieldPartProps {
  children?: ReactNode;
  className?: string;
}

/** Holds a label and its input, linked for screen readers. */
export function Field({ children, className }: FieldPartProps) {
  const id = useId();
  const [name, setName] = useState("");
  return (
    <FieldLabelContext value={{ id, name, setName }}>
      <View className={cn("gap-4 self-stretch", className)}>{children}</View>
    </FieldLabelContext>
  );
}

export function Label({ children, className }: FieldPartProps) {
  const { id, setName } = useContext(FieldLabelContext) ?? {};
  const name = textOf(children) ?? "";
  useLayoutEffect(() => setName?.(name), [setName, name]);
  return (
    <Text nativeID={id} className={cn("font-medium text-13 text-m-text", className)}>
      {children}
    </Text>
  );
}
