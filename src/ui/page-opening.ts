import { createContext } from "react";

/** Whether the enclosing page is still opening. Its fields get the focus, and the keyboard, only afterwards. */
export const PageOpeningContext = createContext(false);
