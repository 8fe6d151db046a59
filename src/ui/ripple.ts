import { withAlpha } from "./theme/color-math";
import { NATIVE_THEMED } from "./theme/palettes";

const ripple = (color: string) => ({ color: withAlpha(color, 0.16), borderless: false, foreground: true });
const LIGHT = ripple(NATIVE_THEMED.light["ink-secondary"]);
const DARK = ripple(NATIVE_THEMED.dark["ink-secondary"]);

/** Android's touch ripple, clipped to the surface and drawn over its content. */
export const rippleFor = (isDark: boolean) => (isDark ? DARK : LIGHT);
