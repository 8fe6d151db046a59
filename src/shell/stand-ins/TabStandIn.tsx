import type { ReactNode } from "react";
import type { ClientTab } from "@/data/device/role-destinations";
import { AthleteTabScroll } from "@/frame/page/AthleteTabScroll";

/** Holds the place of a tab whose feature is still to come. */
export function TabStandIn({ tab, children }: { tab: ClientTab; children?: ReactNode }) {
  return <AthleteTabScroll tabId={tab}>{children}</AthleteTabScroll>;
}
