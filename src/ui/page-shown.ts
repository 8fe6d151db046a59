import { createContext } from "react";

/** Whether the page around is in front. What it has opened lies over all pages, and goes and comes back with it. */
export const PageShownContext = createContext(true);
