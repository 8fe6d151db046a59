/** The browser's own list: the package also works out separators and units, which a start would wait for. */
export const preferredLanguages = (): string[] => navigator.languages.map((tag) => tag.split("-")[0] ?? tag);
