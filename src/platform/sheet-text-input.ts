import { BottomSheetTextInput } from "@gorhom/bottom-sheet";
import type { ComponentPropsWithRef, ComponentType } from "react";
import type { TextInput } from "react-native";

/** The native input of a sheet: it tells the sheet to make room for the keyboard. */
// It wraps the platform's input and hands on that one's ref; only its own types say less.
export const SheetTextInput = BottomSheetTextInput as ComponentType<ComponentPropsWithRef<typeof TextInput>>;
