import { Children, Fragment, isValidElement } from "react";
import { View, type ViewProps } from "react-native";
import { cn, defaultRadius } from "../../cn";
import { useIsStaffSurface } from "../../theme/StaffSurface";
import { GroupedListSeparator } from "./GroupedListSeparator";

/** Rows on one rounded card, with lines between them. */
export function GroupedListGroup({ children, className, ...rest }: ViewProps) {
  const onStaffSurface = useIsStaffSurface();
  const rows = Children.toArray(children).filter((row) => isValidElement(row));
  return (
    <View
      {...rest}
      className={cn(
        "overflow-hidden",
        defaultRadius("rounded-16", className),
        onStaffSurface ? "border border-m-paper/70 bg-m-paper dark:border-m-text/10" : "bg-surface-card",
        className,
      )}
    >
      {rows.map((row, index) => (
        <Fragment key={row.key}>
          {index > 0 ? <GroupedListSeparator /> : null}
          {row}
        </Fragment>
      ))}
    </View>
  );
}
