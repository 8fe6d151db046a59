import { useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { joinNames } from "@/i18n/translate";
import { Button } from "../Button";
import { cn } from "../cn";
import { Icon } from "../Icon";
import { IconButton } from "../IconButton";
import { Pressable } from "../Pressable";
import { Sheet } from "../sheet/Sheet";
import { SheetFooter } from "../sheet/SheetFooter";
import { SheetHead } from "../sheet/SheetHead";
import { spokenValue } from "../spoken-value";
import { Text } from "../Text";
import { TextField } from "../TextField";

export interface MultiValueInputProps {
  value: readonly string[];
  options: readonly string[];
  /** Called with the new list after each selection and each added text. */
  onChange: (value: string[]) => void;
  title?: string;
  /** The field's name if it has no title. */
  placeholder?: string;
  getOptionLabel?: (value: string) => string;
  /** Allows typed values that aren't among the options. */
  allowFreeText?: boolean;
}

const NAMED = 3;
/** With a direction mark, which keeps it before its number in right-to-left texts. */
const PLUS = "\u200e+";

const withValue = (values: readonly string[], added: string): string[] => [
  ...new Set([...values, added].map((value) => value.trim()).filter(Boolean)),
];

interface OptionRowProps {
  label: string;
  isChecked: boolean;
  onPress: () => void;
  isLast: boolean;
}

function OptionRow({ label, isChecked, onPress, isLast }: OptionRowProps) {
  return (
    <Pressable
      feedback="native"
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      aria-checked={isChecked}
      onPress={onPress}
      className={cn(
        "min-h-52 flex-row items-center gap-12 py-10 -outline-offset-2 active:scale-100",
        !isLast && "border-m-divider border-b",
      )}
    >
      <Text className={cn("min-w-0 flex-1 text-15", isChecked && "font-semibold")}>{label}</Text>
      <View
        className={cn(
          "size-24 items-center justify-center rounded-full",
          isChecked ? "bg-m-primary" : "border-2 border-m-muted",
        )}
      >
        {isChecked ? <Icon n="ph-check" s={14} className="text-m-on-primary" /> : null}
      </View>
    </Pressable>
  );
}

interface FreeTextProps {
  text: string;
  onChange: (text: string) => void;
  onAdd: (text: string) => void;
}

function FreeText({ text, onChange, onAdd }: FreeTextProps) {
  const { t } = useI18n();
  const isBlank = text.trim() === "";
  const add = () => {
    if (isBlank) return;
    onAdd(text);
    onChange("");
  };
  return (
    <TextField
      value={text}
      onChangeText={onChange}
      placeholder={t("common.add")}
      accessibilityLabel={t("common.add")}
      returnKeyType="done"
      submitBehavior="submit"
      onSubmitEditing={add}
      startAdornment={<Icon n="ph-plus" s={18} className="text-m-muted" />}
      endAdornment={
        isBlank ? null : (
          <IconButton
            n="ph-plus"
            size={32}
            className="bg-m-primary"
            iconClassName="text-m-on-primary"
            accessibilityLabel={t("common.add")}
            onPress={add}
          />
        )
      }
    />
  );
}

/** A field for several values: it summarises them, and opens a sheet to select others or add new ones. */
export function MultiValueInput({
  value,
  options,
  onChange,
  title,
  placeholder,
  getOptionLabel = (option) => option,
  allowFreeText = true,
}: MultiValueInputProps) {
  const { t } = useI18n();
  const [open, setOpen] = useState(false);
  // Kept here, so that a text that wasn't added yet is still there when the sheet reopens.
  const [typed, setTyped] = useState("");
  const close = () => setOpen(false);
  const name = title ?? placeholder;
  const rows = [...options, ...value.filter((one) => !options.includes(one))];
  const named = joinNames(value.slice(0, NAMED).map(getOptionLabel), t);
  const others = value.length > NAMED ? ` ${PLUS}${value.length - NAMED}` : "";

  return (
    <>
      <Pressable
        pressScale="none"
        accessibilityLabel={name}
        accessibilityValue={spokenValue(named + others, value.length > 0 && String(value.length))}
        aria-expanded={open}
        onPress={() => setOpen(true)}
        className="min-h-48 flex-row items-center gap-8 rounded-12 bg-m-action px-14 py-8"
      >
        <Text
          tone={value.length > 0 ? "primary" : "secondary"}
          numberOfLines={2}
          className="min-w-0 flex-1 text-15"
        >
          {value.length > 0 ? named + others : t("common.select")}
        </Text>
        {value.length > 0 ? (
          <View className="min-h-24 min-w-24 items-center justify-center rounded-full bg-m-primary px-6">
            <Text tone="inherit" className="font-semibold text-12 text-m-on-primary">
              {value.length}
            </Text>
          </View>
        ) : null}
        <Icon n="ph-caret-down" s={16} className="text-m-muted" />
      </Pressable>
      <Sheet open={open} onClose={close} tall>
        <SheetHead title={name} onClose={close} />
        {allowFreeText ? (
          <FreeText text={typed} onChange={setTyped} onAdd={(text) => onChange(withValue(value, text))} />
        ) : null}
        <View className="py-8">
          {rows.map((option, index) => {
            const isChecked = value.includes(option);
            return (
              <OptionRow
                key={option}
                label={getOptionLabel(option)}
                isChecked={isChecked}
                isLast={index === rows.length - 1}
                onPress={() =>
                  onChange(isChecked ? value.filter((chosen) => chosen !== option) : withValue(value, option))
                }
              />
            );
          })}
        </View>
        <SheetFooter>
          <Button variant="contained" size="large" fullWidth onPress={close}>
            {value.length > 0 ? `${t("common.done")} · ${value.length}` : t("common.done")}
          </Button>
        </SheetFooter>
      </Sheet>
    </>
  );
}
