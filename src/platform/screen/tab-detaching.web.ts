/** In a browser, only this keeps hidden tabs from being drawn. */
export const DETACHES_HIDDEN_TABS = true;
