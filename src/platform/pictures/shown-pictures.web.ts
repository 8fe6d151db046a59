/** A browser caches pictures itself. */
export const forgetShownPictures = async (): Promise<void> => undefined;
export const forgetShownPicture = async (_address: string): Promise<void> => undefined;
