import { View } from "react-native";
import { MOODS, type MoodId } from "@/domain/day/moods";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface MoodRowProps {
  chosen: MoodId | null;
  disabled: boolean;
  onChoose: (mood: MoodId) => void;
}

/** The five moods side by side, one of them chosen. */
export function MoodRow({ chosen, disabled, onChoose }: MoodRowProps) {
  const { t } = useI18n();
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel={t("app.logSheet.feel.title")}
      className="flex-row gap-6"
    >
      {MOODS.map(({ id, icon }) => {
        const checked = id === chosen;
        return (
          <Pressable
            key={id}
            pressScale="button"
            accessibilityRole="radio"
            accessibilityState={{ checked, disabled }}
            disabled={disabled}
            onPress={() => onChoose(id)}
            className={cn(
              "min-w-0 flex-1 items-center gap-6 rounded-16 border-2 px-2 py-12",
              checked ? "border-brand bg-brand-tint" : "border-transparent bg-surface-2",
            )}
          >
            <Icon n={icon} s={26} filled={checked} className={checked ? "text-brand-text" : "text-ink-2"} />
            <Text
              numberOfLines={1}
              tone="inherit"
              className={cn("font-medium text-12", checked ? "text-brand-text" : "text-ink-2")}
            >
              {t(`app.moods.${id}.label`)}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}
