import { createContext, type ReactNode, useContext } from "react";
import { offersGlass } from "@/platform/screen/glass-material";

const GlassCardContext = createContext(false);

/** Whether cards in this place show the glass look. */
export const useIsGlassCard = (): boolean => useContext(GlassCardContext);

export function GlassCardProvider({ enabled = true, children }: { enabled?: boolean; children: ReactNode }) {
  return <GlassCardContext value={enabled && offersGlass}>{children}</GlassCardContext>;
}
