import { useIsFocused } from "expo-router";
import type { ReactElement } from "react";
import { PartBoundary } from "@/ui/PartBoundary";
import { PageShownContext } from "@/ui/page-shown";

/** Around each tab, which stays mounted while another one is shown. */
export function PageLayer({ children }: { children: ReactElement }) {
  return (
    <PageShownContext value={useIsFocused()}>
      <PartBoundary>{children}</PartBoundary>
    </PageShownContext>
  );
}
