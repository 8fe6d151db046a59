import { type ReactNode, useState } from "react";
import { View } from "react-native";

const COLUMNS = 4;
const COLUMN_GAP = 8;
const LARGEST_DISC = 76;

interface DiscGridProps {
  renderDisc: (size: { diameter: number; width: number }) => ReactNode;
}

/** Four discs to a row, as large as there is room. */
export function DiscGrid({ renderDisc }: DiscGridProps) {
  const [gridWidth, setGridWidth] = useState(0);
  const width = Math.floor((gridWidth - (COLUMNS - 1) * COLUMN_GAP) / COLUMNS);
  return (
    <View
      onLayout={({ nativeEvent }) => setGridWidth(nativeEvent.layout.width)}
      className="flex-row flex-wrap gap-x-8 gap-y-14"
    >
      {gridWidth > 0 ? renderDisc({ width, diameter: Math.min(width - 8, LARGEST_DISC) }) : null}
    </View>
  );
}
