import { View } from "react-native";
import { cn } from "./cn";
import { Icon } from "./Icon";
import type { IconName } from "./icon-names";
import { Num } from "./Num";
import { Pressable } from "./Pressable";
import { Text } from "./Text";
import { type StepDirection, useStepper } from "./use-stepper";

export interface StepperInputProps {
  value: number;
  onChange: (value: number) => void;
  step?: number;
  /** From 600 ms of holding. */
  fastStep?: number;
  /** From 1500 ms of holding. */
  fastestStep?: number;
  min?: number;
  max?: number;
  decimals?: number;
  unitLabel?: string;
  disabled?: boolean;
  formatValue?: (value: number) => string;
  onValueTap?: () => void;
  compact?: boolean;
  className?: string;
  decreaseLabel?: string;
  increaseLabel?: string;
}

const NORMAL = {
  gap: "gap-16",
  button: "h-44 w-44",
  icon: 20,
  beyond: 0,
  number: "text-30",
  area: "min-w-100",
};
const COMPACT = {
  gap: "gap-6",
  button: "h-34 w-34",
  icon: 16,
  beyond: 5,
  number: "text-22",
  area: "min-w-0 flex-1",
};

export function StepperInput({
  value,
  onChange,
  step = 0.1,
  fastStep = 0.5,
  fastestStep = 1,
  min = 0,
  max = 999,
  decimals = 1,
  unitLabel = "",
  disabled = false,
  formatValue,
  onValueTap,
  compact = false,
  className,
  decreaseLabel,
  increaseLabel,
}: StepperInputProps) {
  const pressesFor = useStepper({
    value,
    onChange,
    step,
    fastStep,
    fastestStep,
    min,
    max,
    decimals,
    disabled,
  });
  const layout = compact ? COMPACT : NORMAL;
  const canTap = Boolean(onValueTap) && !disabled;

  const stepButton = (direction: StepDirection, icon: IconName, label?: string) => (
    <Pressable
      {...pressesFor(direction)}
      countsEachTap
      pressScale="none"
      hitSlop={layout.beyond}
      disabled={disabled}
      accessibilityLabel={label}
      className={cn(
        "items-center justify-center rounded-full border border-m-divider bg-m-paper active:bg-m-selected",
        layout.button,
      )}
    >
      <Icon n={icon} s={layout.icon} />
    </Pressable>
  );

  const area = cn("items-center justify-center", layout.area);
  const figure = (
    <Num numberOfLines={1} className={cn("text-center font-semibold text-m-text", layout.number)}>
      {formatValue ? formatValue(Number(value)) : Number(value).toFixed(decimals)}
      {unitLabel ? (
        <Text tone="secondary" className="font-medium text-14">
          {` ${unitLabel}`}
        </Text>
      ) : null}
    </Num>
  );

  return (
    <View className={cn("shrink flex-row items-center justify-center", layout.gap, className)}>
      {stepButton(-1, "ph-minus", decreaseLabel)}
      {canTap ? (
        <Pressable pressScale="none" hitSlop={{ top: 6, bottom: 6 }} onPress={onValueTap} className={area}>
          {figure}
        </Pressable>
      ) : (
        <View className={cn(area, disabled && "opacity-50")}>{figure}</View>
      )}
      {stepButton(1, "ph-plus", increaseLabel)}
    </View>
  );
}
