/**
 * Whether tabs out of sight leave the phone's views. Which ones those are, the navigation reads from the running fade:
 * after quick taps it may take the one that is shown, and the screen stays blank.
 */
export const DETACHES_HIDDEN_TABS = false;
