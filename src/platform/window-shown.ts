/** How long a window of the system has been in view when it says that it has shown. Android says so as it comes. */
export const IN_VIEW_FOR_MS = 0;
