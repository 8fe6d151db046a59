import type { IconName } from "@/ui/icon-names";

export interface LearnTopic {
  /** Part of its text keys, and of its screenshots' names. */
  id: string;
  icon?: IconName;
  /** How many steps may have a text. */
  stepCount: number;
  /** The server holds a picture of each step. */
  hasScreenshots?: boolean;
}

export const COACH_LEARN_TOPICS: readonly LearnTopic[] = [
  { id: "dashboard", icon: "ph-squares-four", stepCount: 3, hasScreenshots: true },
  { id: "players", icon: "ph-users-three", stepCount: 4, hasScreenshots: true },
  { id: "training", icon: "ph-barbell", stepCount: 4, hasScreenshots: true },
  { id: "nutrition", icon: "ph-fork-knife", stepCount: 3, hasScreenshots: true },
  { id: "review", icon: "ph-clipboard-text", stepCount: 4, hasScreenshots: true },
  { id: "messages", icon: "ph-chat-circle-dots", stepCount: 3, hasScreenshots: true },
  { id: "leads", icon: "ph-storefront", stepCount: 4, hasScreenshots: true },
];

export const COMPANY_LEARN_TOPICS: readonly LearnTopic[] = [
  { id: "dashboard", icon: "ph-squares-four", stepCount: 3 },
  { id: "coaches", icon: "ph-chalkboard-teacher", stepCount: 4 },
  { id: "clients", icon: "ph-users-three", stepCount: 4 },
  { id: "settings", icon: "ph-gear", stepCount: 4 },
  { id: "coachWorkflow", icon: "ph-person-simple-run", stepCount: 4 },
];
