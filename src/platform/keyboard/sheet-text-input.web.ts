import type { ComponentPropsWithRef, ComponentType } from "react";
import { TextInput } from "react-native";

/** No keyboard covers a sheet in the browser, and the sheet's own input fails there when it loses the focus. */
export const SheetTextInput: ComponentType<ComponentPropsWithRef<typeof TextInput>> = TextInput;
