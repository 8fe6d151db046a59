// The places of a client's pages that later features fill. Whoever builds a component enters it here; until then the
// page leaves out what hangs on it. What is entered here never imports the client's pages.
import type { ComponentType } from "react";
import type { CoachClient } from "@/domain/records";
import { BillsPanel as Bills } from "../bills/BillsPanel";
import { CoachClientTrainingPlans as TrainingPlans } from "../plans/training/CoachClientTrainingPlans";

export const CoachClientTrainingPlans: ComponentType<{ client: CoachClient }> | null = TrainingPlans;

/** What a client is to take, and what they have taken; the pages frame both with a title. */
export const CoachClientPlanSupplements: ComponentType<{ clientId: string }> | null = null;
export const CoachSupplementLogs: ComponentType<{ clientId: string }> | null = null;

export const BillsPanel: ComponentType<{ clientId: string; readOnly: boolean }> | null = Bills;
