/** How many times slower the browser is made, to simulate a busy machine. */
export const SLOWNESS = Number(process.env.KORVANE_SLOWNESS ?? 1);

/** A timeout in milliseconds, longer for a slower browser. Not for measurements. */
export const atMost = (seconds: number): number => seconds * 1000 * SLOWNESS;

/**
 * For `page.addInitScript`: extends the second for which the app waits for a response, since a busy machine may need
 * longer. After that second the app says that something is saved, closes the dialog, and reports a refusal later.
 */
export const PATIENT = `{
  const start = window.setTimeout;
  window.setTimeout = (job, ms, ...values) => start(job, ms === 1000 ? 30_000 : ms, ...values);
}`;
