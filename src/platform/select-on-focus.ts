import type { RefObject } from "react";
import type { TextInput } from "react-native";

/** Selects all that a field holds when somebody goes into it. The answer is for the input itself: Android's own does it. */
export type SelectOnFocus = (input: RefObject<TextInput | null>, isWanted?: boolean) => boolean | undefined;

export const useSelectOnFocus: SelectOnFocus = (_input, isWanted) => isWanted;
