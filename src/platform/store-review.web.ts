/** A browser has no store. */
export const requestStoreReview = async (): Promise<boolean> => false;
