import { View } from "react-native";
import { FigureText } from "../forms/FigureText";
import { Text } from "../Text";
import { POSTER_INK, POSTER_MUTED } from "./palette";

interface PosterFigure {
  value: string | number;
  label: string;
}

export function PosterMetaFigure({ value, label }: PosterFigure) {
  return (
    <View className="flex-row items-baseline gap-4">
      <FigureText size={14} lineHeight={20} style={{ color: POSTER_INK }}>
        {value}
      </FigureText>
      <Text variant="caption" tone="inherit" style={{ color: POSTER_MUTED }}>
        {label}
      </Text>
    </View>
  );
}

/** The figures of a poster. Their labels have to differ. */
export const PosterMetaRow = ({ items }: { items: readonly PosterFigure[] }) => (
  <View className="mt-4 flex-row flex-wrap gap-14">
    {items.map((item) => (
      <PosterMetaFigure key={item.label} {...item} />
    ))}
  </View>
);
