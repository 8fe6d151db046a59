import { semanticColor } from "../theme/tokens";

// A poster looks the same in both schemes.
export const POSTER_BACKGROUND = semanticColor("ink");
export const POSTER_INK = semanticColor("on-brand");
export const POSTER_EYEBROW = semanticColor("brand-text", true);
export const POSTER_MUTED = semanticColor("ink-2", true);
export const POSTER_SUBTITLE = semanticColor("muscle-base");
export const POSTER_DARK_BUTTON = semanticColor("surface-2", true);
/** The outline of elements that are as dark as the card itself. */
export const POSTER_LINE = "#3A3A3A";
export const POSTER_BRAND = semanticColor("brand");
