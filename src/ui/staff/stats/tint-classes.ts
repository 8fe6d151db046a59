export type Tint = "accent" | "accent2" | "neutral";

const TINTS: Readonly<Record<Tint, { container: string; icon: string }>> = {
  accent: { container: "bg-m-primary-light", icon: "text-brand-text" },
  accent2: { container: "bg-m-error/15", icon: "text-m-error" },
  neutral: { container: "bg-m-action", icon: "text-m-muted" },
};

/** The classes of an icon's box and of the icon in it. */
export const tintClasses = (tint: Tint = "accent") => TINTS[tint] ?? TINTS.accent;
