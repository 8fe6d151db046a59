/** For short texts that belong on one line, such as a figure and its unit. */
export const unbroken = (text: string): string => text.replaceAll(" ", "\u00a0");
