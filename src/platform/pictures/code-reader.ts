/** Phones read codes by themselves. */
export const useCodeReader = (): boolean => true;
