/** The number of open sheets. In a module of its own, so that reading it doesn't load the fake sheets. */
export const openSheets = { count: 0 };
