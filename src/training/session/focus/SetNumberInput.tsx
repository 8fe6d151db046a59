import type { Ref, RefObject } from "react";
import type { TextInput } from "react-native";
import { isUnreadable } from "@/domain/numbers";
import { normalizeDecimalInput } from "@/i18n/digits";
import { cn } from "@/ui/cn";
import { useFontScaledSize } from "@/ui/font-scaling";
import { PlainTextInput } from "@/ui/PlainTextInput";
import { TABULAR_NUMS } from "@/ui/tabular-nums";

interface SetNumberInputProps {
  value: string | number | null | undefined;
  onChange: (text: string) => void;
  label: string;
  placeholder: string;
  done: boolean;
  ref?: Ref<TextInput>;
  /** The field that the keyboard's "next" key leads to. Without one, the key closes the keyboard. */
  next?: RefObject<TextInput | null>;
}

/** Holds "102.5". */
export const useSetNumberWidth = (): number => useFontScaledSize(52, 64);

/** The input for a number of a set. A touch selects its text, so that typing replaces it. */
export function SetNumberInput({
  value,
  onChange,
  label,
  placeholder,
  done,
  ref,
  next,
}: SetNumberInputProps) {
  const text = String(value ?? "");
  const isInvalid = isUnreadable(text);
  return (
    <PlainTextInput
      ref={ref}
      value={text}
      onChangeText={(typed) => onChange(normalizeDecimalInput(typed))}
      accessibilityLabel={label}
      aria-invalid={isInvalid}
      placeholder={placeholder}
      selectTextOnFocus
      keyboardType="decimal-pad"
      returnKeyType={next ? "next" : "done"}
      submitBehavior={next ? "submit" : "blurAndSubmit"}
      onSubmitEditing={() => next?.current?.focus()}
      className={cn(
        "min-h-36 rounded-8 text-center font-semibold text-16",
        !done && "bg-m-action",
        isInvalid && "border border-danger text-danger",
      )}
      style={[TABULAR_NUMS, { width: useSetNumberWidth() }]}
    />
  );
}
