import { isHexColor as isPlainHexColor } from "../theme/color-math";
import { semanticColor } from "../theme/tokens";

/** The two colours of a company that has chosen none. */
export const DEFAULT_COMPANY_ACCENT = semanticColor("brand");
export const DEFAULT_COMPANY_ACCENT_2 = semanticColor("danger");

/** "#" and six digits, as somebody may type them, with blanks around. */
export const isHexColor = (value: unknown): value is string =>
  typeof value === "string" && isPlainHexColor(value.trim());

/** The colour as it is stored, and as the theme takes it. */
export const normalizeHexColor = <Fallback>(value: unknown, fallback: Fallback): string | Fallback =>
  isHexColor(value) ? value.trim().toLowerCase() : fallback;
