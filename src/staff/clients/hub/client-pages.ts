import type { CLIENT_DETAIL_TABS } from "@/domain/staff/client-texts";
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
/** Of whoever waits for a coach or has left one, that coach sees and changes nothing else. */
const OF_UNCOACHED: readonly ClientPage[] = ["settings"];
/** What was can still be looked at. */
const OF_FORMER_CLIENTS: readonly ClientPage[] = ["overview", "progress"];

interface Shown {
  isFormer: boolean;
  isUncoached: boolean;
  hasBills: boolean;
  hasMessages: boolean;
}

/** The pages that can be opened beside the home page. */
export const openPages = ({ isFormer, isUncoached, hasBills, hasMessages }: Shown): ClientPage[] => [
  ...(isFormer ? OF_FORMER_CLIENTS : isUncoached ? OF_UNCOACHED : OF_CLIENTS),
  ...(hasBills ? (["bills"] as const) : []),
  ...(hasMessages && !isFormer ? (["messages"] as const) : []),
];

/** Where the way back leads. */
export const parentOf = (page: ClientPage): ClientPage => (page === "permissions" ? "settings" : "home");
