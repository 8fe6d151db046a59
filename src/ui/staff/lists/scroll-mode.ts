import { createContext, useContext } from "react";

/** "shell": the page around scrolls, and a list lies in it. "list": the list fills the page and scrolls itself. */
export type AdminScrollMode = "shell" | "list";

export const AdminScrollModeContext = createContext<AdminScrollMode>("shell");

export const useAdminScrollMode = (): AdminScrollMode => useContext(AdminScrollModeContext);
