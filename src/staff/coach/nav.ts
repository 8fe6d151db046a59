import { lazyPart } from "@/frame/lazy";
import type { AdminNavItem } from "../frame/nav-items";

/** The coach's screens, in the order of the drawer. */
export const COACH_NAV: readonly AdminNavItem[] = [
  {
    id: "dashboard",
    label: "adminx.dashboard",
    icon: "ph-squares-four",
    group: "admin.nav.workspace",
    screen: lazyPart(async () => (await import("./dashboard/CoachDashboard")).CoachDashboard),
  },
  {
    id: "clients",
    label: "coach.myPlayers",
    icon: "ph-users-three",
    group: "admin.nav.workspace",
    screen: lazyPart(async () => (await import("./clients/CoachClients")).CoachClients),
  },
  {
    id: "plans",
    label: "mobile.coachNav.workouts",
    icon: "ph-barbell",
    group: "admin.nav.workspace",
    screen: lazyPart(async () => (await import("./programs/CoachPlans")).CoachPlans),
  },
  {
    id: "nutrition",
    label: "mobile.coachNav.mealPlans",
    icon: "ph-fork-knife",
    group: "admin.nav.workspace",
    screen: lazyPart(async () => (await import("./nutrition/CoachNutritionPlans")).CoachNutritionPlans),
  },
  {
    id: "supplements",
    label: "adminx.supplements",
    icon: "ph-pill",
    group: "admin.nav.workspace",
    screen: lazyPart(async () => (await import("./supplements/CoachSupplements")).CoachSupplements),
  },
  {
    id: "messages",
    label: "adminx.messages",
    icon: "ph-chat-circle-dots",
    group: "admin.nav.workspace",
    fill: true,
    screen: lazyPart(async () => (await import("./messages/CoachMessages")).CoachMessages),
  },
  {
    id: "appointments",
    label: "adminx.appointments",
    icon: "ph-calendar-dots",
    group: "admin.nav.workspace",
    screen: lazyPart(async () => (await import("./calendar/CoachCalendar")).CoachCalendar),
  },
  {
    id: "leads",
    label: "adminx.leads",
    icon: "ph-user-plus",
    group: "admin.nav.business",
    screen: lazyPart(async () => (await import("./leads/CoachLeads")).CoachLeads),
  },
  {
    id: "payments",
    label: "adminx.payments",
    icon: "ph-currency-dollar",
    group: "admin.nav.business",
    screen: lazyPart(async () => (await import("./payments/CoachPayments")).CoachPayments),
  },
  {
    id: "settings",
    label: "settings.title",
    icon: "ph-gear",
    group: "admin.nav.business",
    ownHeading: true,
    screen: lazyPart(async () => (await import("../settings/CoachSettings")).CoachSettings),
  },
];
