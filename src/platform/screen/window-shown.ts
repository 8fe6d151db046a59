/** How long a `Modal` has been visible when it calls `onShow`. Android calls it as the modal appears. */
export const IN_VIEW_FOR_MS = 0;
