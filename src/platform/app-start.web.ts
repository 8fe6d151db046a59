export const appStart = null;
