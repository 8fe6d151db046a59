/** A browser never had them. */
export const deleteLegacyWebViewData = (): void => undefined;
