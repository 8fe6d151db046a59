import { View } from "react-native";
import { cn } from "../../cn";
import { Paper } from "../../Paper";
import { Text } from "../../Text";

export interface StatStripProps {
  /** Several values are shown side by side, and may wrap. */
  stats: readonly { key: string; label: string; value: string | number | readonly string[] }[];
}

const Value = ({ children }: { children: string }) => (
  <Text
    numberOfLines={1}
    adjustsFontSizeToFit
    minimumFontScale={0.6}
    className="max-w-full font-bold text-18 text-m-text"
    style={{ fontVariant: ["tabular-nums"] }}
  >
    {children}
  </Text>
);

const Values = ({ values }: { values: readonly string[] }) => (
  <View className="flex-row flex-wrap gap-x-4">
    {values.map((value, index) => (
      <Value key={value}>{index < values.length - 1 ? `${value}\u00a0·` : value}</Value>
    ))}
  </View>
);

/** A few figures side by side, each with its label. */
export const StatStrip = ({ stats }: StatStripProps) => (
  <Paper className="flex-row overflow-hidden border border-m-divider">
    {stats.map(({ key, label, value }, index) => (
      <View
        key={key}
        className={cn("min-w-0 flex-1 gap-2 px-12 py-10", index > 0 && "border-m-divider border-s")}
      >
        <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.8} className="text-12 text-m-muted">
          {label}
        </Text>
        {typeof value === "object" ? <Values values={value} /> : <Value>{String(value)}</Value>}
      </View>
    ))}
  </Paper>
);
