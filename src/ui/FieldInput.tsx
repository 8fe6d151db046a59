import { BottomSheetTextInput } from "@gorhom/bottom-sheet";
import type { ComponentPropsWithRef, ComponentType } from "react";
import { TextInput } from "react-native";
import { withUniwind } from "uniwind";
import { useSheetContext } from "./SheetContext";

export type FieldInputProps = ComponentPropsWithRef<typeof TextInput>;

// It wraps the platform's input and hands on that one's ref; only its own types say less.
const SheetTextInput = withUniwind(BottomSheetTextInput as ComponentType<FieldInputProps>);

/** The native input. In a sheet it is one that tells the sheet to make room for the keyboard. */
export function FieldInput(props: FieldInputProps) {
  const { insideSheet } = useSheetContext();
  return insideSheet ? <SheetTextInput {...props} /> : <TextInput {...props} />;
}
