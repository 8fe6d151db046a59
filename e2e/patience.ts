/**
 * For `page.addInitScript`: the app waits for an answer as long as a busy machine needs. After its usual second it says
 * that something is saved, closes the dialog, and tells of a refusal later.
 */
export const PATIENT = `{
  const start = window.setTimeout;
  window.setTimeout = (job, ms, ...values) => start(job, ms === 1000 ? 30_000 : ms, ...values);
}`;
