import type { CurrentUser } from "@/domain/records";

/** The areas in which staff work. An owner of a company is a coach with a company of their own. */
export type StaffWorkspace = "company" | "coach" | "superadmin";

export const ADMIN_HOME: Record<StaffWorkspace, string> = {
  company: "/company/dashboard",
  coach: "/coach/dashboard",
  superadmin: "/superadmin/analytics",
};

// Ready for use: no screen needs it yet.
/** A screen of a workspace lies at this path, "/" and its id. */
export const ADMIN_BASE_PATH: Record<StaffWorkspace, string> = {
  company: "/company",
  coach: "/coach",
  superadmin: "/superadmin",
};

export const CLIENT_TABS = ["day", "train", "nutrition", "progress", "more", "messages"] as const;
export type ClientTab = (typeof CLIENT_TABS)[number];
export const CLIENT_TAB_SET: ReadonlySet<string> = new Set(CLIENT_TABS);
export const CLIENT_HOME = "/day";

export const isClientTab = (name: string): name is ClientTab => CLIENT_TAB_SET.has(name);

/** The first screen after signing in; "/" for a role that the app doesn't serve. */
export function getPostAuthDestination(
  user: Pick<CurrentUser, "role" | "isCompanyOwner"> | null | undefined,
): string {
  switch (user?.role) {
    case "superadmin":
      return ADMIN_HOME.superadmin;
    case "coach":
      return user.isCompanyOwner === true ? ADMIN_HOME.company : ADMIN_HOME.coach;
    case "client":
      return CLIENT_HOME;
    default:
      return "/";
  }
}

/** Whether a user has access to a workspace. A company's owner has two: the company's and that of their own clients. */
export function sessionMatchesAdminRole(
  user: Pick<CurrentUser, "role" | "isCompanyOwner"> | null | undefined,
  workspace: StaffWorkspace,
): boolean {
  if (workspace === "superadmin") return user?.role === "superadmin";
  return user?.role === "coach" && (workspace === "coach" || Boolean(user.isCompanyOwner));
}
