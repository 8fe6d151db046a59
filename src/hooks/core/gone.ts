/** Waits for a deletion. What is missing is deleted, perhaps by an earlier try whose answer got lost. */
export const gone = async (deleting: Promise<unknown>): Promise<unknown> =>
  deleting.catch((error) => {
    if (error?.status === 404) return null;
    throw error;
  });
