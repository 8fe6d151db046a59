import type { SelectOption } from "../forms/select-option";
import { ToggleGroup } from "../forms/ToggleGroup";

export interface SegmentedProps<Value> {
  value: Value;
  onValueChange?: (value: NonNullable<Value>) => void;
  options: readonly SelectOption<NoInfer<Value>>[];
  className?: string;
}

/** A segmented control. Options without a value can't be selected. */
export function Segmented<Value>({ onValueChange, ...choice }: SegmentedProps<Value>) {
  const choose = (value: Value) => {
    if (value !== null && value !== undefined) onValueChange?.(value);
  };
  return <ToggleGroup {...choice} onChange={choose} />;
}
