/** The surface of the staff pages' cards, and of round things on them. */
export const GLASS_SURFACE_CLASSES = "rounded-card border border-border bg-surface";
export const GLASS_CIRCLE_CLASSES =
  "items-center justify-center rounded-full border border-border bg-surface";
