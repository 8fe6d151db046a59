import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { shownEntry } from "./profile-entry";
import type { ProfileField } from "./profile-fields";

interface FieldOptionsProps {
  field: Extract<ProfileField, { type: "choice" }>;
  /** Empty for none. */
  value: string;
  onChange: (option: string) => void;
}

/** The options of a profile field, with "none" first. */
export function FieldOptions({ field, value, onChange }: FieldOptionsProps) {
  const { t } = useI18n();
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={t(field.labelKey)}>
      {["", ...field.options].map((option) => {
        const selected = option === value;
        const label = shownEntry(field, option, t) || t("app.profile.notSet");
        return (
          <Pressable
            key={option}
            pressScale="none"
            accessibilityRole="radio"
            accessibilityLabel={label}
            aria-checked={selected}
            onPress={() => onChange(option)}
            className="min-h-48 flex-row items-center gap-12 rounded-8 px-8 active:bg-m-action"
          >
            <Text className={cn("flex-1 text-16", selected && "font-semibold")}>{label}</Text>
            {selected ? <Icon n="ph-check" s={18} className="text-brand-text" /> : null}
          </Pressable>
        );
      })}
    </View>
  );
}
