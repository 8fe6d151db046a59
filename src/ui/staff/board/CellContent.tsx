import { isValidElement, type ReactElement } from "react";
import { Text } from "../../Text";

/** What a column gives for a row: a text, a number, an element or nothing. */
export type CellValue = string | number | ReactElement | null | undefined | false;

/** A cell of a `DashboardTable`. A 0 is something to show. */
export function CellContent({ value, secondary = false }: { value: CellValue; secondary?: boolean }) {
  if (value === undefined || value === null || value === false || value === "") return null;
  if (isValidElement(value)) return value;
  return (
    <Text
      numberOfLines={2}
      tone={secondary ? "secondary" : "primary"}
      className={secondary ? "shrink text-13" : "shrink font-semibold text-15"}
    >
      {value}
    </Text>
  );
}
