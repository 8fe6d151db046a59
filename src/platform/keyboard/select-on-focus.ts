import type { RefObject } from "react";
import type { TextInput } from "react-native";

/**
 * Selects the whole text of a field when it gets the focus. Returns the input's own `selectTextOnFocus`, which is
 * enough on Android.
 */
export type SelectOnFocus = (input: RefObject<TextInput | null>, isWanted?: boolean) => boolean | undefined;

export const useSelectOnFocus: SelectOnFocus = (_input, isWanted) => isWanted;
