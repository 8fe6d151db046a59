import type { ClientPage } from "@/domain/staff/client-access";
import type { TextKey } from "@/i18n/translate";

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

/** The page that the back button leads to. */
export const parentOf = (page: ClientPage): ClientPage => (page === "permissions" ? "settings" : "home");
