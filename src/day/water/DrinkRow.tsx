import { View } from "react-native";
import { parseTimestamp } from "@/domain/dates";
import { type DrinkEntryRow, drinkLabelKey, drinkOptionLabelKey, hydrationDrink } from "@/domain/day/drinks";
import { dateFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { useAppTheme } from "@/ui/theme/ThemeProvider";

const TIME = { hour: "numeric", minute: "2-digit" } as const;

interface DrinkRowProps {
  row: DrinkEntryRow;
  amount: string;
  hasBorder: boolean;
  /** Without these the row is read-only. */
  onEdit?: () => void;
  onRemove?: () => void;
}

export function DrinkRow({ row, amount, hasBorder, onEdit, onRemove }: DrinkRowProps) {
  const { t, locale } = useI18n();
  const { main, ink } = useAppTheme().metric("blue");
  const option = row.option && t(drinkOptionLabelKey(row.option));
  const name = [t(drinkLabelKey(row.id)), option].filter(Boolean).join(" · ");
  const moment = parseTimestamp(row.loggedAt);
  const time = moment && dateFormatFor(locale, TIME).format(moment);

  const content = (
    <>
      <View className="size-36 items-center justify-center rounded-full" style={{ backgroundColor: main }}>
        <Icon n={hydrationDrink(row.id).icon} s={18} color={ink} />
      </View>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-semibold text-14">
          {name}
        </Text>
        {time ? (
          <Text tone="secondary" className="text-12">
            {time}
          </Text>
        ) : null}
      </View>
      <Text className="font-bold text-14" style={TABULAR_NUMS}>
        {amount}
      </Text>
    </>
  );
  const look = "min-h-52 min-w-0 flex-1 flex-row items-center gap-12 py-6";
  return (
    <View className={cn("flex-row items-center gap-4", hasBorder && "border-border border-b")}>
      {onEdit ? (
        <Pressable
          pressScale="none"
          onPress={onEdit}
          accessibilityLabel={[name, amount, time].filter(Boolean).join(", ")}
          className={look}
        >
          {content}
        </Pressable>
      ) : (
        <View className={look}>{content}</View>
      )}
      {onRemove ? (
        <IconButton
          n="ph-trash"
          s={20}
          iconClassName="text-m-error"
          accessibilityLabel={t("app.day.hydrationDelete", { name })}
          onPress={onRemove}
        />
      ) : null}
    </View>
  );
}
