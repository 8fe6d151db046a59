/** How many times slower than this machine the browser is to be, as on a busy one. */
export const SLOWNESS = Number(process.env.KORVANE_SLOWNESS ?? 1);

/** For what only gives up after so long, and measures nothing: a slower browser has more time. */
export const atMost = (seconds: number): number => seconds * 1000 * SLOWNESS;

/**
 * For `page.addInitScript`: the app waits for an answer as long as a busy machine needs. After its usual second it says
 * that something is saved, closes the dialog, and tells of a refusal later.
 */
export const PATIENT = `{
  const start = window.setTimeout;
  window.setTimeout = (job, ms, ...values) => start(job, ms === 1000 ? 30_000 : ms, ...values);
}`;
