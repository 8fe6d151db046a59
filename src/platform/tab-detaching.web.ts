/** Here nothing is drawn of a hidden tab only because of that. */
export const DETACHES_HIDDEN_TABS = true;
