/** Yields to the event loop between two pieces of a long job, so that the app responds to taps. */
export const yieldToEventLoop = (): Promise<void> => new Promise((done) => setTimeout(done));
