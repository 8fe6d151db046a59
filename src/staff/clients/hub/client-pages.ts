import type { CLIENT_DETAIL_TABS } from "@/domain/day/client-texts";
import type { TextKey } from "@/i18n/translate";

export type ClientPage = (typeof CLIENT_DETAIL_TABS)[number];

export const PAGE_TITLES: Readonly<Record<Exclude<ClientPage, "home">, TextKey>> = {
  overview: "adminx.clientOverview",
  training: "coach.clientDetail.trainingHeading",
  nutrition: "coach.clientDetail.tabNutrition",
  supplements: "coach.clientDetail.tabSupplements",
  progress: "adminx.cdProgress",
  permissions: "coach.clientHub.whatTheyCanEdit",
  settings: "coach.clientHub.settings",
  bills: "billing.bills.tab",
  messages: "company.clientDetail.messagesTab",
};

const OF_CLIENTS: readonly ClientPage[] = [
  "overview",
  "training",
  "nutrition",
  "supplements",
  "progress",
  "permissions",
  "settings",
];
/** What was can still be looked at. */
const OF_FORMER_CLIENTS: readonly ClientPage[] = ["overview", "progress"];

interface Shown {
  isFormer: boolean;
  hasBills: boolean;
  hasMessages: boolean;
}

/** The pages that can be opened beside the home page. */
export const openPages = ({ isFormer, hasBills, hasMessages }: Shown): ClientPage[] => [
  ...(isFormer ? OF_FORMER_CLIENTS : OF_CLIENTS),
  ...(hasBills ? (["bills"] as const) : []),
  ...(hasMessages && !isFormer ? (["messages"] as const) : []),
];

/** Where the way back leads. */
export const parentOf = (page: ClientPage): ClientPage => (page === "permissions" ? "settings" : "home");
