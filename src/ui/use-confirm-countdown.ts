import { useEffect, useState } from "react";
import type { Translate } from "@/i18n/translate";
import { now } from "@/platform/clock";

const TICK = 250;
const SECOND = 1000;

/** Counts down while `open`. It goes by the clock, so time in the background counts too. */
export function useConfirmCountdown(open: boolean, seconds: number) {
  const isActive = open && seconds > 0;
  const [passed, setPassed] = useState(0);

  useEffect(() => {
    if (!isActive) return;
    const start = now();
    const ticking = setInterval(() => {
      const elapsed = Math.floor((now() - start) / SECOND);
      setPassed(elapsed);
      if (elapsed >= seconds) clearInterval(ticking);
    }, TICK);
    return () => {
      clearInterval(ticking);
      setPassed(0);
    };
  }, [isActive, seconds]);

  const remainingSeconds = isActive ? Math.min(seconds, Math.max(0, seconds - passed)) : 0;
  return { remainingSeconds, isWaiting: remainingSeconds > 0 };
}

/** A button's label: the remaining seconds, and its own text once they have passed. */
export const countdownLabel = (label: string, seconds: number, t: Translate): string =>
  seconds > 0 ? t("common.waitSeconds", { seconds }) : label;
