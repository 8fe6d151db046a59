/** The browser's says so only once it has faded or slid in. It could be read and touched all the while. */
export const IN_VIEW_FOR_MS = 250;
