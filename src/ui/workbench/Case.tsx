import { createContext, type ReactNode, useContext, useState } from "react";
import { View } from "react-native";
import { Text } from "../Text";

interface Bench {
  /** The only case to show, or none for all. */
  readonly only?: string;
  readonly report: (call: string) => void;
}

export const BenchContext = createContext<Bench>({ report: () => undefined });

/** One state of a component, under its name. The address shows it alone with `?case=<name>`. */
export function Case({
  name,
  className,
  children,
}: {
  name: string;
  className?: string;
  children: ReactNode;
}) {
  const { only } = useContext(BenchContext);
  if (only !== undefined && only !== name) return null;
  return (
    <View testID={`case ${name}`} className="gap-8 border-border border-b py-12">
      <Text variant="caption" tone="disabled">
        {name}
      </Text>
      <View className={className}>{children}</View>
    </View>
  );
}

const show = (value: unknown): string => {
  if (typeof value === "object" && value !== null && "nativeEvent" in value) return "";
  return typeof value === "string" ? value : (JSON.stringify(value) ?? "");
};

/** Handlers that list their calls on the page: `onPress={calls("onPress")}`. */
export function useCalls() {
  const { report } = useContext(BenchContext);
  return (name: string) =>
    (...values: unknown[]) =>
      report([name, ...values.map(show)].join(" ").trim());
}

/** A value that its component changes, each change listed as `onChange <value>`. */
export function useBenchValue<Value>(start: Value, name = "onChange") {
  const calls = useCalls();
  const [value, setValue] = useState(start);
  const change = (next: Value) => {
    calls(name)(next);
    setValue(next);
  };
  return [value, change] as const;
}
