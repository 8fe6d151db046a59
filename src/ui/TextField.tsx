import { type ReactNode, useImperativeHandle, useRef, useState } from "react";
import { type GestureResponderEvent, type TextInput, View } from "react-native";
import { normalizeDecimalInput } from "@/i18n/digits";
import { useI18n } from "@/i18n/provider";
import { focusForTyping } from "@/platform/keyboard/keyboard";
import { KEEP_FIELD_FOCUS, refocusAfterKeyPress } from "@/platform/keyboard/submit-key";
import { cn } from "./cn";
import { FieldInput, type FieldInputProps } from "./FieldInput";
import { FieldMessages } from "./FieldMessages";
import { Icon } from "./Icon";
import { inputAlignment } from "./input-alignment";
import { Pressable } from "./Pressable";
import { Text } from "./Text";
import { textSelectionColor } from "./theme/color-math";
import { NATIVE_THEMED } from "./theme/palettes";
import { useAppTheme } from "./theme/ThemeProvider";
import { schemeOf } from "./theme/tokens";
import { inputTextStyleFor } from "./theme/type-scale";

export interface TextFieldProps extends Omit<FieldInputProps, "value" | "className"> {
  label?: string;
  value?: string | number | null;
  helperText?: string;
  /** A text is shown below the box; `true` turns the help into the error. */
  error?: boolean | string;
  size?: "medium" | "small";
  /** A preset, or a radius class. */
  radius?: "default" | "soft" | "card" | "pill" | (string & {});
  /**
   * For numbers: `onChangeText` gets them normalised, with the digits 0 to 9 and a decimal point. A typed one replaces
   * the field's number.
   */
  numeric?: boolean;
  /** Numbers may have decimals; without them the keyboard has no point. */
  decimal?: boolean;
  /** Adds a button that reveals a hidden text. */
  revealable?: boolean;
  minRows?: number;
  minInputHeight?: number;
  maxInputHeight?: number;
  startAdornment?: ReactNode;
  endAdornment?: ReactNode;
  /** The unit after what is typed. */
  suffix?: ReactNode;
  className?: string;
  containerClassName?: string;
  inputClassName?: string;
  /** For addresses, user names, passwords and codes, which read left to right in every language. */
  isLeftToRight?: boolean;
  disabled?: boolean;
  search?: boolean;
  filled?: unknown;
  labelBackgroundColor?: unknown;
}

const LEFT_TO_RIGHT = { direction: "ltr" } as const;
const ROW_HEIGHT = 22;

const RADIUS: Readonly<Record<string, string>> = {
  default: "rounded-8",
  soft: "rounded-8",
  card: "rounded-8",
  pill: "rounded-full",
};

/** The room around the input shrinks as the border grows, so that nothing moves. */
function boxStyle(borderWidth: number, multiline: boolean, minHeight: number) {
  const growth = borderWidth - 1;
  return {
    borderWidth,
    minHeight,
    paddingHorizontal: 16 - growth,
    paddingVertical: multiline ? 12 - growth : 0,
  };
}

const isText = (content: ReactNode): content is string | number =>
  typeof content === "string" || typeof content === "number";

function Adornment({ className, children }: { className: string; children: ReactNode }) {
  if (children === undefined || children === null || children === false || children === "") return null;
  return (
    <View className={className}>
      {isText(children) ? (
        <Text variant="body" tone="secondary">
          {children}
        </Text>
      ) : (
        children
      )}
    </View>
  );
}

function ClearButton({ onPress }: { onPress: (event: GestureResponderEvent) => void }) {
  const { t } = useI18n();
  return (
    <Pressable
      {...KEEP_FIELD_FOCUS}
      pressScale="none"
      hitSlop={{ top: 12, bottom: 12, left: 8, right: 8 }}
      accessibilityLabel={t("coach.plans.clearSearch")}
      onPress={onPress}
      className="ms-8 h-20 w-20 items-center justify-center rounded-full bg-m-muted/40"
    >
      <Icon n="ph-x" s={11} className="text-m-paper" />
    </Pressable>
  );
}

function RevealToggle({ revealed, onPress }: { revealed: boolean; onPress: () => void }) {
  const { t } = useI18n();
  return (
    <Pressable
      pressScale="none"
      hitSlop={12}
      accessibilityLabel={t("common.togglePasswordVisibility")}
      onPress={onPress}
      // Extends the touch area to the edge of the field.
      className="-me-14 pe-14"
    >
      <Icon glyph={revealed ? "VisibilityOff" : "Visibility"} s={20} className="text-ink-secondary" />
    </Pressable>
  );
}

/** A labelled text input with what belongs to it: unit, adornments, error and help. */
export function TextField({
  label,
  value,
  onChangeText,
  helperText,
  error = false,
  size = "medium",
  radius = "default",
  numeric = false,
  decimal = true,
  secureTextEntry = false,
  revealable = false,
  multiline = false,
  minRows = 1,
  minInputHeight,
  maxInputHeight,
  startAdornment,
  endAdornment,
  suffix,
  className,
  containerClassName,
  inputClassName,
  isLeftToRight = false,
  disabled = false,
  search = false,
  keyboardType,
  selectTextOnFocus = numeric,
  onFocus,
  onBlur,
  style,
  ref,
  filled: _filled,
  labelBackgroundColor: _labelBackgroundColor,
  ...input
}: TextFieldProps) {
  const { locale } = useI18n();
  const { palette, isDark } = useAppTheme();
  const [focused, setFocused] = useState(false);
  const [revealed, setRevealed] = useState(false);
  const typedIn = useRef<TextInput>(null);
  useImperativeHandle(ref, () => typedIn.current as TextInput);

  const text = String(value ?? "");
  const hasError = Boolean(error);
  const singleHeight = size === "small" ? 44 : 48;
  const multiHeight = minInputHeight === undefined ? 96 : minInputHeight + 24;
  const change = (next: string) => onChangeText?.(numeric ? normalizeDecimalInput(next) : next);
  const clear = (press: GestureResponderEvent) => {
    change("");
    refocusAfterKeyPress(press, typedIn.current);
  };

  return (
    <View className={cn("self-stretch", className, containerClassName)}>
      {label ? (
        <Text
          variant="label"
          tone="inherit"
          className={cn("mb-6", hasError ? "text-danger" : disabled ? "text-ink-3" : "text-ink-2")}
        >
          {label}
        </Text>
      ) : null}
      <View
        className={cn(
          "flex-row bg-surface-2",
          multiline ? "items-start" : "items-center",
          search ? RADIUS.default : (RADIUS[radius] ?? radius),
          hasError ? "border-danger" : focused ? "border-focus" : "border-transparent",
        )}
        style={[
          boxStyle(hasError || focused ? 2 : 1, multiline, multiline ? multiHeight : singleHeight),
          isLeftToRight && LEFT_TO_RIGHT,
        ]}
        // The input is only half as high as the box: touches around it focus it, too.
        onStartShouldSetResponder={() => !disabled}
        onResponderRelease={() => focusForTyping(typedIn.current)}
      >
        <Adornment className="me-8">{startAdornment}</Adornment>
        <FieldInput
          accessibilityLabel={label}
          editable={!disabled}
          cursorColor={palette.primary}
          selectionColor={textSelectionColor(palette.primary)}
          placeholderTextColor={NATIVE_THEMED[schemeOf(isDark)]["ink-placeholder"]}
          {...input}
          ref={typedIn}
          value={text}
          onChangeText={change}
          multiline={multiline}
          secureTextEntry={secureTextEntry && !revealed}
          keyboardType={numeric ? (decimal ? "decimal-pad" : "number-pad") : keyboardType}
          selectTextOnFocus={selectTextOnFocus}
          onFocus={(event) => {
            setFocused(true);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            onBlur?.(event);
          }}
          className={cn("min-w-0 flex-1 text-ink", !multiline && "self-stretch", inputClassName)}
          style={[
            {
              minHeight: multiline ? (minInputHeight ?? Math.max(minRows * ROW_HEIGHT, 70)) : undefined,
              maxHeight: maxInputHeight,
              textAlignVertical: multiline ? "top" : "center",
              textAlign: inputAlignment(inputClassName, isLeftToRight),
              writingDirection: isLeftToRight ? "ltr" : undefined,
              // Overrides the padding of Android's theme.
              paddingVertical: 0,
              paddingHorizontal: 0,
              // The box's border shows the focus instead.
              outlineWidth: 0,
            },
            inputTextStyleFor(locale, inputClassName),
            style,
          ]}
        />
        {secureTextEntry && revealable ? (
          <RevealToggle revealed={revealed} onPress={() => setRevealed(!revealed)} />
        ) : null}
        {search && text !== "" && !disabled ? <ClearButton onPress={clear} /> : null}
        <Adornment className="ms-8">
          {isText(suffix) ? (
            <Text tone="inherit" className="text-16 text-ink-secondary">
              {suffix}
            </Text>
          ) : (
            suffix
          )}
        </Adornment>
        <Adornment className="ms-8">{endAdornment}</Adornment>
      </View>
      <FieldMessages error={error} helperText={helperText} />
    </View>
  );
}
