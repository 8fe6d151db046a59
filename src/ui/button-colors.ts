export interface ButtonColors {
  readonly background: string;
  readonly label: string;
  readonly icon: string;
}

const row = (background: string, label: string, icon = label): ButtonColors => ({ background, label, icon });

const QUIET = row("bg-surface-2", "text-ink");
const QUIET_SUCCESS = row("bg-surface-2", "text-ink", "text-success");
const QUIET_DANGER = row("bg-surface-2", "text-danger");
const LINK = row("", "text-brand-text");

const TONAL = {
  primary: QUIET,
  inherit: QUIET,
  dark: QUIET,
  error: QUIET_DANGER,
  success: QUIET_SUCCESS,
};

const COLORS: Readonly<Record<string, Readonly<Record<string, ButtonColors>>>> = {
  contained: {
    primary: row("bg-brand", "text-on-brand"),
    error: row("bg-danger", "text-m-on-error"),
    success: QUIET_SUCCESS,
    inherit: QUIET,
    dark: QUIET,
  },
  tonal: TONAL,
  outlined: TONAL,
  danger: {
    primary: QUIET_DANGER,
    error: QUIET_DANGER,
    success: QUIET_DANGER,
    inherit: QUIET_DANGER,
    dark: QUIET_DANGER,
  },
  text: {
    primary: LINK,
    dark: LINK,
    error: row("", "text-danger"),
    success: row("", "text-ink", "text-success"),
    inherit: row("", "text-ink"),
  },
};

/** Background, label and icon classes of a button; an unknown look counts as a plain text button. */
export const buttonColors = (variant: string, color: string): ButtonColors =>
  COLORS[variant]?.[color] ?? LINK;
