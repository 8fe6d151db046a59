import { isHexColor as isPlainHexColor } from "../theme/color-math";
import { semanticColor } from "../theme/tokens";

/** The default colours of a company. */
export const DEFAULT_COMPANY_ACCENT = semanticColor("brand");
export const DEFAULT_COMPANY_ACCENT_2 = semanticColor("danger");

/** "#" and six digits. Blanks around them are accepted, because people type them. */
export const isHexColor = (value: unknown): value is string =>
  typeof value === "string" && isPlainHexColor(value.trim());

/** The format for storage and theme, or `fallback` if the colour is invalid. */
export const normalizeHexColor = <Fallback>(value: unknown, fallback: Fallback): string | Fallback =>
  isHexColor(value) ? value.trim().toLowerCase() : fallback;
