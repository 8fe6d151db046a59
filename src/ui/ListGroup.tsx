import { Children, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { cn, defaultRadius } from "./cn";

export interface ListGroupProps {
  /** How far the lines between the rows keep off the start side. */
  dividerInset?: number;
  className?: string;
  children?: ReactNode;
}

/** Rows that belong together, on one surface, with a hairline between them. */
export function ListGroup({ dividerInset = 16, className, children }: ListGroupProps) {
  const rows = Children.toArray(children).filter(Boolean);
  if (rows.length === 0) return null;
  const line = { height: StyleSheet.hairlineWidth, marginStart: dividerInset };
  return (
    <View
      className={cn(
        "self-stretch overflow-hidden bg-surface-card",
        defaultRadius("rounded-16", className),
        className,
      )}
    >
      {rows.flatMap((row, index) =>
        index === 0 ? [row] : [<View key={`line ${index}`} className="bg-m-divider" style={line} />, row],
      )}
    </View>
  );
}
