import { useEffect } from "react";
import { keepAwake } from "@/platform/screen/keep-awake";

/** Keeps the screen on, so that sets and rest can be seen at a glance. */
export function useScreenWakeLock(active: unknown = true): void {
  const isOn = Boolean(active);
  useEffect(() => (isOn ? keepAwake() : undefined), [isOn]);
}
