import { createContext } from "react";

/** Whether the page around is still opening. A field on it gets the focus, and the keyboard with it, only afterwards. */
export const PageOpeningContext = createContext(false);
