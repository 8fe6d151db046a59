import { SCRIM_COLOR } from "@/ui/theme/palettes";

// The menu darkens the screen behind the bar, and the bar darkens itself in the same way.
export const BACKDROP_COLOR = SCRIM_COLOR;
export const BACKDROP_OPACITY = 0.84;
