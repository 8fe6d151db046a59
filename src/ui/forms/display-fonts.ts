import { LATIN_FONT_BY_WEIGHT, WORDMARK_FONT_BY_WEIGHT } from "../theme/fonts";

// For texts in SVG drawings, which can't contain the text components.
export const DISPLAY_LATIN_FONT = WORDMARK_FONT_BY_WEIGHT[700];
export const FIGURE_FONT = LATIN_FONT_BY_WEIGHT[600];
