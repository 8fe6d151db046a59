/** How many sheets stand open. Apart from the fake sheets, so that whoever asks doesn't load these. */
export const openSheets = { count: 0 };
