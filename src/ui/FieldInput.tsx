import type { ComponentPropsWithRef } from "react";
import { TextInput } from "react-native";
import { withUniwind } from "uniwind";
import { SheetTextInput } from "@/platform/sheet-text-input";
import { useSheetContext } from "./sheet/SheetContext";

export type FieldInputProps = ComponentPropsWithRef<typeof TextInput>;

const InSheet = withUniwind(SheetTextInput);

/** The native input, on a page or in a sheet. */
export function FieldInput(props: FieldInputProps) {
  const { insideSheet } = useSheetContext();
  return insideSheet ? <InSheet {...props} /> : <TextInput {...props} />;
}
