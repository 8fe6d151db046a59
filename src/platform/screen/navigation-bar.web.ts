export const colorNavigationBar = (_isDark: boolean): void => undefined;
