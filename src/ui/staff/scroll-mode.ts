import { createContext, useContext } from "react";

/** "shell": the page around scrolls. "list": the screen's own list does, and fills the height that is left. */
export type AdminScrollMode = "shell" | "list";

export const AdminScrollModeContext = createContext<AdminScrollMode>("shell");

export const useAdminScrollMode = (): AdminScrollMode => useContext(AdminScrollModeContext);
