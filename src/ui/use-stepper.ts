import { useEffect, useEffectEvent, useRef, useState } from "react";
import { now } from "@/platform/clock";
import { feedback } from "./feedback";

export interface StepperRange {
  value: number;
  onChange: (value: number) => void;
  step: number;
  fastStep: number;
  fastestStep: number;
  min: number;
  max: number;
  decimals: number;
  disabled: boolean;
}

export type StepDirection = -1 | 1;

const FAST_AFTER = 600;
const FASTEST_AFTER = 1500;
const REPEAT_EVERY = 120;
// A finger's press is reported up to this long after the touch that already made its step.
const SAME_TOUCH = 300;

/** Steps at touch-down, then repeatedly, in growing steps, until the finger is lifted. */
export function useStepper(range: StepperRange) {
  const { value, disabled } = range;
  const [held, setHeld] = useState<StepDirection | null>(null);
  const heldSince = useRef(0);
  const lastTouch = useRef(Number.NEGATIVE_INFINITY);
  // The steps of one hold accumulate here, without waiting for the new value to come back as a prop.
  const latest = useRef(value);
  useEffect(() => {
    latest.current = value;
  }, [value]);

  const takeStep = (direction: StepDirection, heldFor: number) => {
    const { step, fastStep, fastestStep, min, max, decimals, onChange } = range;
    const size = heldFor >= FASTEST_AFTER ? fastestStep : heldFor >= FAST_AFTER ? fastStep : step;
    const rounded = Number((latest.current + direction * size).toFixed(decimals));
    latest.current = Math.min(Math.max(rounded, min), max);
    feedback("tick");
    onChange(latest.current);
  };

  const repeat = useEffectEvent((direction: StepDirection) => takeStep(direction, now() - heldSince.current));
  useEffect(() => {
    if (held === null) return;
    const timer = setInterval(() => repeat(held), REPEAT_EVERY);
    return () => clearInterval(timer);
  }, [held]);

  // Disabling ends a hold, and enabling doesn't resume it.
  if (disabled && held !== null) setHeld(null);

  return (direction: StepDirection) => ({
    onPressIn: () => {
      if (disabled) return;
      heldSince.current = now();
      lastTouch.current = heldSince.current;
      takeStep(direction, 0);
      setHeld(direction);
    },
    onPressOut: () => {
      lastTouch.current = now();
      setHeld(null);
    },
    // Screen readers and keyboards press without touching. A short touch ends here, before its press-out.
    onPress: () => {
      setHeld(null);
      if (!disabled && now() - lastTouch.current > SAME_TOUCH) takeStep(direction, 0);
    },
  });
}
