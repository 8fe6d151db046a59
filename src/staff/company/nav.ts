import { lazyPart } from "@/frame/lazy";
import type { AdminNavItem } from "../frame/nav-items";

/** The screens of a company's owner, in the order of the drawer. */
export const COMPANY_NAV: readonly AdminNavItem[] = [
  {
    id: "dashboard",
    label: "adminx.dashboard",
    icon: "ph-squares-four",
    group: "admin.nav.workspace",
    screen: lazyPart(async () => (await import("./dashboard/CompanyDashboard")).CompanyDashboard),
  },
  {
    id: "coaches",
    label: "adminx.coaches",
    icon: "ph-chalkboard-teacher",
    group: "admin.nav.workspace",
    screen: lazyPart(async () => (await import("./coaches/CompanyCoaches")).CompanyCoaches),
  },
  {
    id: "clients",
    alsoFor: ["messages", "leads"],
    label: "adminx.clients",
    icon: "ph-users-three",
    group: "admin.nav.workspace",
    screen: lazyPart(async () => (await import("./clients/CompanyClients")).CompanyClients),
  },
  {
    id: "bills",
    alsoFor: ["payments"],
    label: "billing.bills.tab",
    icon: "ph-receipt",
    group: "admin.nav.business",
    screen: lazyPart(async () => (await import("./bills/CompanyBills")).CompanyBills),
  },
  {
    id: "settings",
    label: "company.settings.title",
    icon: "ph-gear",
    group: "admin.nav.business",
    ownHeading: true,
    screen: lazyPart(async () => (await import("../settings/CompanySettings")).CompanySettings),
  },
];
