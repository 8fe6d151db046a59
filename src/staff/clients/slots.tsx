// The places of a client's pages that later features fill. Whoever builds a component enters it here; until then the
// page leaves out what hangs on it. What is entered here never imports the client's pages.
import type { ComponentType } from "react";
import type { CLIENT_DETAIL_TABS } from "@/domain/day/client-texts";
import type { CoachClient } from "@/domain/records";
import { BillsPanel as Bills } from "../bills/BillsPanel";

export const CoachClientTrainingPlans: ComponentType<{ client: CoachClient }> | null = null;

/** What a client is to take, and what they have taken; the pages frame both with a title. */
export const CoachClientPlanSupplements: ComponentType<{ clientId: string }> | null = null;
export const CoachSupplementLogs: ComponentType<{ clientId: string }> | null = null;

export const BillsPanel: ComponentType<{ clientId: string; readOnly: boolean }> | null = Bills;

export interface CoachClientDetailProps {
  /** Only the id, when the list doesn't hold the client. */
  client: CoachClient;
  tab: (typeof CLIENT_DETAIL_TABS)[number];
  onTabChange: (tab: (typeof CLIENT_DETAIL_TABS)[number]) => void;
  onBack: () => void;
  onEdit: () => void;
}

/** The client's pages themselves. Until they are there, the list stays in view. */
export const CoachClientDetail: ComponentType<CoachClientDetailProps> | null = null;
