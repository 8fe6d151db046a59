const TONES = {
  primary: "text-ink",
  secondary: "text-ink-2",
  disabled: "text-ink-3",
  brand: "text-brand-text",
  error: "text-danger",
  info: "text-ink-2",
  inherit: "",
} as const;

export type TextTone = keyof typeof TONES;

export const toneClass = (tone: TextTone): string => TONES[tone] ?? TONES.primary;
