import { useEffect, useRef, useState } from "react";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";

export interface CountUpOptions {
  /** Milliseconds; 1100 unless told otherwise. */
  duration?: number;
  /** To a whole number, unless this is false. */
  round?: boolean;
  /** How many decimals stay when the figure isn't rounded. */
  decimals?: number;
}

interface Formatted<Result> extends CountUpOptions {
  formatter: (figure: number, progress: number) => Result;
}

const DURATION = 1100;

const targetOf = (value: unknown): number => {
  const number = Number(value);
  return Number.isFinite(number) ? number : 0;
};

/** Animates from the figure on screen to the target, with ease-out. */
function useRunningFigure(target: number, duration: number) {
  const reducedMotion = useReducedMotion();
  const [shown, setShown] = useState({ figure: 0, progress: 0 });
  const figureOnScreen = useRef(0);

  useEffect(() => {
    const show = (figure: number, progress: number) => {
      figureOnScreen.current = figure;
      setShown({ figure, progress });
    };
    if (reducedMotion) return show(target, 1);
    const start = figureOnScreen.current;
    const startedAt = performance.now();
    const draw = () => {
      const part = duration > 0 ? Math.min(1, (performance.now() - startedAt) / duration) : 1;
      const progress = 1 - (1 - part) ** 3;
      show(part < 1 ? start + (target - start) * progress : target, progress);
      if (part < 1) frame = requestAnimationFrame(draw);
    };
    let frame = requestAnimationFrame(draw);
    return () => cancelAnimationFrame(frame);
  }, [target, duration, reducedMotion]);

  return reducedMotion ? { figure: target, progress: 1 } : shown;
}

/** A figure that counts to its value instead of jumping there. A number as option is the duration. */
export function useCountUp<Result>(value: unknown, options: Formatted<Result>): Result;
export function useCountUp(value: unknown, options?: number | CountUpOptions): number;
export function useCountUp(
  value: unknown,
  options: number | (CountUpOptions & Partial<Formatted<unknown>>) = {},
): unknown {
  const {
    duration = DURATION,
    formatter,
    round = true,
    decimals = 0,
  } = typeof options === "number" ? { duration: options } : options;
  const { figure, progress } = useRunningFigure(targetOf(value), duration);
  if (formatter) return formatter(figure, progress);
  return round ? Math.round(figure) : Number(figure.toFixed(decimals));
}

const progressAlone = (_figure: number, progress: number) => progress;

/** From 0 to 1, once, after the caller has appeared: for gauges that fill up. */
export const useCountUpProgress = (duration = DURATION): number =>
  useCountUp(1, { duration, formatter: progressAlone });
