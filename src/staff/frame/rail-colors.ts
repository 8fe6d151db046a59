import { resolveAliases, schemeOf } from "@/ui/theme/tokens";

/** The drawer's colours. They stay the brand's own where a company's accent colours everything else. */
export const railColors = (isDark = false) =>
  resolveAliases(
    {
      background: "surface",
      soft: "surface-2",
      line: "border",
      hover: "surface-2",
      active: "surface-2",
      text: "ink",
      muted: "ink-2",
      faint: "ink-3",
      bright: "ink",
      lime: "brand",
      limeInk: "on-brand",
      activeInk: "brand-text",
      activeWash: "brand-tint",
    },
    schemeOf(isDark),
  );
