import { createContext } from "react";

/**
 * Whether the enclosing page is in front. What it has opened lies above all pages, so it has to hide and
 * return with the page.
 */
export const PageShownContext = createContext(true);
