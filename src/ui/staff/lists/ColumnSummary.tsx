import { isValidElement, type ReactNode } from "react";
import { View } from "react-native";
import { Text } from "../../Text";
import type { LibraryColumn } from "./library-column";

function CellValue({ value }: { value: ReactNode }) {
  return isValidElement(value) ? value : <Text className="font-semibold text-13">{String(value)}</Text>;
}

const isShown = (value: ReactNode) =>
  value !== undefined && value !== null && value !== false && value !== "—";

/** A summary of a row's columns; null if they are all empty. */
export function columnSummary<Row>(columns: readonly LibraryColumn<Row>[], row: Row): ReactNode {
  const texts = columns.map(({ format }) => format?.(row)).filter(Boolean);
  if (texts.length > 0) {
    return (
      <Text tone="secondary" numberOfLines={1} className="text-13">
        {texts.join(" · ")}
      </Text>
    );
  }
  const values = columns
    .map(({ key, render }) => ({ key, value: render?.(row) }))
    .filter(({ value }) => isShown(value));
  if (values.length === 0) return null;
  return (
    <View className="flex-row flex-wrap items-center gap-x-10 gap-y-4">
      {values.map(({ key, value }) => (
        <CellValue key={key} value={value} />
      ))}
    </View>
  );
}
