/**
 * Whether hidden tabs are detached from the native views. The navigation tells by the running fade which ones are
 * hidden: after quick taps it may detach the visible tab, and the screen stays blank.
 */
export const DETACHES_HIDDEN_TABS = false;
