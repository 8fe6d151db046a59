import { View } from "react-native";
import { numberFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";

interface BodyStatTileProps {
  label: string;
  value: number | null;
  unit?: string;
}

export function BodyStatTile({ label, value, unit }: BodyStatTileProps) {
  const { locale } = useI18n();
  const hasLargeLetters = useHasLargeFont();
  return (
    <View
      className={cn(
        "min-w-0 gap-2 rounded-12 bg-m-action px-8 py-10",
        // Two rows of two, where four have no room side by side.
        hasLargeLetters ? "grow basis-[47%]" : "flex-1",
      )}
    >
      <Text variant="caption" tone="secondary" numberOfLines={1}>
        {label}
      </Text>
      {value === null ? (
        <Text tone="disabled" className="font-extrabold text-16">
          —
        </Text>
      ) : (
        <Text
          numberOfLines={1}
          adjustsFontSizeToFit
          className="font-extrabold text-16 text-brand-text"
          style={TABULAR_NUMS}
        >
          {numberFormatFor(locale, { decimals: 2 }).format(value)}
          {unit ? <Text variant="caption" tone="secondary">{` ${unit}`}</Text> : null}
        </Text>
      )}
    </View>
  );
}
