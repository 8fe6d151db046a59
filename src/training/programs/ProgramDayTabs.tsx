import { ScrollView, View } from "react-native";
import { stableIdOf } from "@/data/device/programs/stable-ids";
import type { Routine } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { cn } from "@/ui/cn";
import { IconButton } from "@/ui/IconButton";
import { Pressable } from "@/ui/Pressable";
import { SHADOWS } from "@/ui/shadows";
import { Text } from "@/ui/Text";
import { useTabInView } from "@/ui/tabs/use-tab-in-view";

interface ProgramDayTabsProps {
  days: readonly Routine[];
  activeDayId: string | null | undefined;
  canEdit: boolean;
  busy: boolean;
  onSelect: (dayId: string) => void;
  onAddDay: () => void;
  /** Without it the selected day has no pencil. */
  onOpenDayMenu?: () => void;
}

/** The days of a program as tabs. */
export function ProgramDayTabs({
  days,
  activeDayId,
  canEdit,
  busy,
  onSelect,
  onAddDay,
  onOpenDayMenu,
}: ProgramDayTabsProps) {
  const { t, locale } = useI18n();
  const { strip, measure } = useTabInView(stableIdOf(activeDayId) ?? "", days.length);
  return (
    <View className="flex-row items-center gap-8">
      <ScrollView
        {...strip}
        horizontal
        showsHorizontalScrollIndicator={false}
        accessibilityRole="tablist"
        className="flex-1 rounded-full bg-m-action"
        contentContainerClassName="grow gap-4 p-4"
      >
        {days.map(({ id = "", name }) => {
          const isActive = id === activeDayId;
          const key = stableIdOf(id);
          const label = tField(name, locale);
          return (
            // Two buttons stand side by side: one within the other can't be reached by a screen reader.
            <View
              key={key}
              onLayout={measure(key)}
              className={cn(
                "min-h-40 grow flex-row items-center rounded-full",
                isActive && "bg-m-paper dark:bg-m-divider",
              )}
              style={isActive && SHADOWS.pill}
            >
              <Pressable
                pressScale="none"
                hitSlop={{ top: 4, bottom: 4 }}
                accessibilityRole="tab"
                aria-selected={isActive}
                onPress={() => onSelect(id)}
                className="self-stretch max-w-200 grow items-center justify-center px-16"
              >
                <Text
                  variant="label"
                  tone={isActive ? "primary" : "secondary"}
                  numberOfLines={1}
                  className={cn(isActive && "font-semibold")}
                >
                  {label}
                </Text>
              </Pressable>
              {isActive && canEdit && onOpenDayMenu ? (
                <IconButton
                  n="ph-pencil-simple"
                  s={16}
                  size={32}
                  accessibilityLabel={t("mobile.dayEditor.dayActions", { name: label })}
                  disabled={busy}
                  onPress={onOpenDayMenu}
                  className="-ms-8 me-4"
                />
              ) : null}
            </View>
          );
        })}
      </ScrollView>
      {canEdit ? (
        <IconButton
          n="ph-plus"
          size={44}
          accessibilityLabel={t("app.library.quick.addDay")}
          disabled={busy}
          onPress={onAddDay}
          className="bg-m-action"
        />
      ) : null}
    </View>
  );
}
