// Staff compare figures with lists and exports, so they are grouped the same way in every language.
const GROUPED = new Intl.NumberFormat("en-US");

/** 12345.5 as "12,345.5". */
export const groupedNumber = (value: number): string => GROUPED.format(value);
