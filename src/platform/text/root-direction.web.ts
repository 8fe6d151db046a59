import { isRtlLayout } from "./layout-direction";

/** In the browser "start" and "end" in styles follow the nearest element that names a direction. */
export const rootDirection = { dir: isRtlLayout ? "rtl" : "ltr" };
