import { createContext, useContext } from "react";
import type { CurrentUser } from "@/domain/records";

/** The signed-in user of the workspace, and the way to sign out. */
export interface AdminAccount {
  user: CurrentUser | null;
  roleLabel: string | null;
  signOut: (() => Promise<void>) | null;
}

export const AdminAccountContext = createContext<AdminAccount>({
  user: null,
  roleLabel: null,
  signOut: null,
});

export const useAdminAccount = (): AdminAccount => useContext(AdminAccountContext);
