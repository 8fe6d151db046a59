import {
  type ComponentPropsWithRef,
  useContext,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import { TextInput } from "react-native";
import { withUniwind } from "uniwind";
import { focusOnceSeen } from "@/platform/keyboard/focus-once-seen";
import { useSelectOnFocus } from "@/platform/keyboard/select-on-focus";
import { SheetTextInput } from "@/platform/keyboard/sheet-text-input";
import { useEvenFontScaling } from "@/platform/text/platform-text";
import { PageOpeningContext } from "./page-opening";
import { useSheetContext } from "./sheet/SheetContext";

export type FieldInputProps = ComponentPropsWithRef<typeof TextInput>;

const InSheet = withUniwind(SheetTextInput);

/**
 * The native input, for pages and sheets. On a page that is still opening, `autoFocus` is delayed, so that the keyboard
 * opens, too.
 */
export function FieldInput({
  autoFocus = false,
  selectTextOnFocus,
  ref,
  onFocus,
  onBlur,
  ...props
}: FieldInputProps) {
  const { insideSheet } = useSheetContext();
  const isPageOpening = useContext(PageOpeningContext);
  const [isEarly] = useState(isPageOpening);
  const input = useRef<TextInput>(null);
  useImperativeHandle(ref, () => input.current as TextInput, []);
  useEffect(() => {
    if (autoFocus && isEarly && !isPageOpening) input.current?.focus();
  }, [autoFocus, isEarly, isPageOpening]);
  useEffect(() => {
    if (autoFocus) focusOnceSeen(input.current);
  }, [autoFocus]);

  const isSelecting = useSelectOnFocus(input, selectTextOnFocus);
  const [isFocused, setIsFocused] = useState(false);
  const Input = insideSheet ? InSheet : TextInput;
  const evenly = useEvenFontScaling(props);
  return (
    <Input
      {...evenly}
      ref={input}
      autoFocus={autoFocus && !isEarly}
      // Android would also select what was typed meanwhile, as soon as the focused input changes its size.
      selectTextOnFocus={isSelecting && !isFocused}
      onFocus={(event) => {
        setIsFocused(true);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        setIsFocused(false);
        onBlur?.(event);
      }}
    />
  );
}
