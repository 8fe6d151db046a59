import { type ReactNode, useState } from "react";
import { bidiIsolated } from "@/i18n/bidi";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { cn } from "../cn";
import { useLabelName } from "../field-label";
import { Icon } from "../Icon";
import { Menu } from "../menu/Menu";
import { Pressable } from "../Pressable";
import { spokenValue } from "../spoken-value";
import { Text } from "../Text";
import type { SelectOption } from "./select-option";

export interface SelectProps<Value> {
  value: Value;
  options: readonly SelectOption<NoInfer<Value>>[];
  onChange: (value: Value) => void;
  /** The shown text, where it isn't the option's label. */
  renderValue?: (value: Value) => string;
  /** The menu's title; by default the accessibility label, or else the field's label. */
  title?: string;
  accessibilityLabel?: string;
  className?: string;
  textClassName?: string;
  showCaret?: boolean;
  disabled?: boolean;
  trailing?: ReactNode;
  /** For many options: adds a search field with this placeholder. */
  searchPlaceholder?: string;
}

const BEYOND = { top: 4, bottom: 4 };

/** The chosen value as a small trigger; a press lists the choices in a menu. */
export function Select<Value>({
  value,
  options,
  onChange,
  renderValue,
  title,
  accessibilityLabel: ownLabel,
  className,
  textClassName,
  showCaret = true,
  disabled = false,
  trailing,
  searchPlaceholder,
}: SelectProps<Value>) {
  const [open, setOpen] = useState(false);
  const fieldLabel = useLabelName();
  const accessibilityLabel = ownLabel ?? fieldLabel;
  const chosen = options.find((option) => option.value === value);
  const shown = renderValue ? renderValue(value) : chosen?.label;
  return (
    <>
      <Pressable
        pressScale="none"
        hitSlop={BEYOND}
        accessibilityRole="combobox"
        accessibilityLabel={accessibilityLabel}
        accessibilityValue={spokenValue(shown, chosen?.detail)}
        accessibilityState={{ expanded: open, disabled }}
        disabled={disabled}
        onPress={() => setOpen(true)}
        className={cn("flex-row items-center gap-4", className)}
      >
        <Text
          numberOfLines={1}
          className={cn("shrink text-m-text", textClassName)}
          style={{ textAlign: ALIGN_TO_START }}
        >
          {shown}
          {chosen?.detail ? (
            <Text className="text-13 text-m-muted">{`  ${bidiIsolated(chosen.detail)}`}</Text>
          ) : null}
        </Text>
        {showCaret ? <Icon n="ph-caret-down" s={12} className="text-m-muted" /> : null}
        {trailing}
      </Pressable>
      <Menu
        open={open}
        onClose={() => setOpen(false)}
        title={title ?? accessibilityLabel}
        selectedValue={value}
        searchPlaceholder={searchPlaceholder}
        items={options.map((option) => ({ ...option, onPress: () => onChange(option.value) }))}
      />
    </>
  );
}
