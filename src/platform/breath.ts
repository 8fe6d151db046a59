/** Between two pieces of a long job the app answers to taps. */
export const breath = (): Promise<void> => new Promise((done) => setTimeout(done));
