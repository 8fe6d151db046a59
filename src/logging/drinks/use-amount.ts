import { useState } from "react";
import { numberOrZero, roundTo, withoutGrouping } from "@/domain/numbers";
import { haptics } from "@/ui/haptics";
import { boundedAmount, type CountId, LOG_COUNT_CONFIGS } from "./count-configs";

export interface Amount {
  /** The current amount, even while it is being typed. */
  shown: number;
  /** As it would be saved: within the limits. */
  bounded: number;
  /** The field's text while typing, else null. */
  typed: string | null;
  type: (text: string) => void;
  endTyping: () => void;
  set: (amount: number) => void;
  step: (direction: -1 | 1) => void;
}

/** An amount to step through, to choose or to type. */
export function useAmount(countId: CountId, initial?: number | null): Amount {
  const { step, defaultAmount } = LOG_COUNT_CONFIGS[countId];
  const [value, setValue] = useState(initial ?? defaultAmount);
  const [typed, setTyped] = useState<string | null>(null);
  // "1.000" is a litre of water, but one cup of coffee.
  const entered = typed !== null && countId === "water" ? withoutGrouping(typed) : typed;
  const shown = entered === null ? value : numberOrZero(entered);
  const set = (amount: number) => {
    setValue(amount);
    setTyped(null);
  };
  return {
    shown,
    bounded: boundedAmount(countId, entered ?? value),
    typed,
    type: setTyped,
    endTyping: () => entered !== null && set(boundedAmount(countId, entered)),
    set,
    step: (direction) => {
      haptics.selection();
      set(boundedAmount(countId, roundTo(shown + direction * step, 1)));
    },
  };
}
