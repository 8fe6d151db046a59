import { createContext } from "react";

/**
 * Whether the enclosing page is in front. Its sheets and dialogs lie above all pages, so they have to hide and reappear
 * with it.
 */
export const PageShownContext = createContext(true);
