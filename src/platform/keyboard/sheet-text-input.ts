import { BottomSheetTextInput } from "@gorhom/bottom-sheet";
import type { ComponentPropsWithRef, ComponentType } from "react";
import type { TextInput } from "react-native";

/** The native input of a sheet: it tells the sheet to make room for the keyboard. */
// It forwards the ref of the platform's input, although its own types don't say so.
export const SheetTextInput = BottomSheetTextInput as ComponentType<ComponentPropsWithRef<typeof TextInput>>;
