import type { RecoveryBucket } from "@/domain/training/muscle-recovery";
import type { Scheme } from "@/ui/theme/tokens";

export type RecoveryPalette = Readonly<Record<RecoveryBucket | "silhouette" | "seam", string>>;

/** Colours of this figure alone: it glows, unlike the plain ones of the app. */
export const RECOVERY_PALETTES: Readonly<Record<Scheme, RecoveryPalette>> = {
  light: {
    silhouette: "#E3EEF0",
    seam: "#0FA89A",
    fatigued: "#E5384B",
    moderate: "#E0A100",
    fresh: "#14B8A6",
  },
  dark: {
    silhouette: "#0A222B",
    seam: "#7FF5E6",
    fatigued: "#FF5D6C",
    moderate: "#FFC547",
    fresh: "#3EE8C9",
  },
};
