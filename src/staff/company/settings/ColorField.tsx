import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Pressable } from "@/ui/Pressable";
import {
  DEFAULT_COMPANY_ACCENT,
  DEFAULT_COMPANY_ACCENT_2,
  normalizeHexColor,
} from "@/ui/staff/company-colors";
import { Field, Label } from "@/ui/staff/Field";
import { Input } from "@/ui/staff/Input";

const COMPANY_ACCENT_PRESETS = [
  DEFAULT_COMPANY_ACCENT,
  DEFAULT_COMPANY_ACCENT_2,
  "#0088b0",
  "#d6006c",
  "#c9763a",
  "#5b3d8a",
  "#2f5f8a",
  "#1f2024",
  "#8a6ac0",
];

interface ColorFieldProps {
  label: string;
  value: string;
  onChange: (value: string) => void;
  /** Shown while the text isn't a colour. */
  fallback: string;
}

/** A colour, typed or chosen. */
export function ColorField({ label, value, onChange, fallback }: ColorFieldProps) {
  const chosen = value.trim().toLowerCase();
  return (
    <Field className="gap-10">
      <Label>{label}</Label>
      <View className="flex-row items-center gap-10">
        <View
          className="size-40 rounded-10 border border-m-divider"
          style={{ backgroundColor: normalizeHexColor(value, fallback) }}
        />
        <Input
          className="min-w-0 flex-1"
          value={value}
          onChangeText={onChange}
          autoCapitalize="characters"
          autoCorrect={false}
          autoComplete="off"
          accessibilityLabel={label}
          isLeftToRight
        />
      </View>
      <View accessibilityRole="radiogroup" aria-label={label} className="flex-row flex-wrap gap-10">
        {COMPANY_ACCENT_PRESETS.map((color) => {
          const isChosen = color.toLowerCase() === chosen;
          return (
            <Pressable
              key={color}
              pressScale="button"
              accessibilityRole="radio"
              accessibilityLabel={color}
              aria-checked={isChosen}
              hitSlop={{ top: 10, bottom: 10, left: 5, right: 5 }}
              onPress={() => onChange(color)}
              className={cn(
                "size-28 rounded-full",
                isChosen ? "border-3 border-m-text" : "border border-m-divider",
              )}
              style={{ backgroundColor: color }}
            />
          );
        })}
      </View>
    </Field>
  );
}
