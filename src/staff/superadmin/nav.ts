import { later } from "@/frame/later";
import type { AdminNavItem } from "../frame/nav-items";

/** The screens of the platform's superadmin, in the order of the drawer. */
export const SUPERADMIN_NAV: readonly AdminNavItem[] = [
  { id: "analytics", label: "adminx.analytics", icon: "ph-chart-bar", group: "nav.platform" },
  { id: "context", label: "sa.aiContext.title", icon: "ph-brain", group: "nav.platform" },
  { id: "consent", label: "consent.admin.title", icon: "ph-cookie", group: "nav.platform" },
  { id: "errors", label: "sa.errors.title", icon: "ph-bug", group: "nav.platform" },
  { id: "feedback", label: "sa.feedback.title", icon: "ph-chat-circle-dots", group: "nav.platform" },
  {
    id: "settings",
    label: "sa.settings.title",
    icon: "ph-gear",
    group: "nav.platform",
    ownHeading: true,
    screen: later(async () => (await import("../settings/SuperadminSettings")).SuperadminSettings),
  },
  {
    id: "users",
    label: "superadmin.allUsers",
    icon: "ph-users-three",
    group: "admin.nav.directory",
    listScroll: true,
    screen: later(async () => (await import("./people/SaUsers")).SaUsers),
  },
  {
    id: "coaches",
    label: "superadmin.coaches",
    icon: "ph-chalkboard-teacher",
    group: "admin.nav.directory",
    listScroll: true,
    screen: later(async () => (await import("./people/SaCoaches")).SaCoaches),
  },
  {
    id: "companies",
    label: "superadmin.companies",
    icon: "ph-buildings",
    group: "admin.nav.directory",
    listScroll: true,
    screen: later(async () => (await import("./people/SaCompanies")).SaCompanies),
  },
  { id: "foods", label: "adminx.foods", icon: "ph-bowl-food", group: "admin.nav.library", listScroll: true },
  {
    id: "recipes",
    label: "nav.recipes",
    icon: "ph-cooking-pot",
    group: "admin.nav.library",
    listScroll: true,
  },
  {
    id: "supplements",
    label: "adminx.supplements",
    icon: "ph-pill",
    group: "admin.nav.library",
    listScroll: true,
  },
  {
    id: "exercises",
    label: "adminx.exercises",
    icon: "ph-barbell",
    group: "admin.nav.library",
    listScroll: true,
  },
  { id: "programs", label: "sa.programs.title", icon: "ph-notebook", group: "admin.nav.library" },
];
