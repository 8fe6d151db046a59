// The day on which everything is tested: always the same, a working day in the middle of a month, so that what passes
// today passes on every other day. `KORVANE_DAY` names another one.

/** @type {string} */
const playedDay = process.env.KORVANE_DAY || "2027-06-16";

/** Noon of that day, wherever the tests run. */
const noon = new Date(`${playedDay}T12:00`).getTime();

/**
 * Puts forward the clock of the process or page that runs this. Timers, cookies and the browser's own storage keep the
 * real time. Self-contained, since pages get it as text.
 * @param {number} ms
 */
function putClockForward(ms) {
  const now = Date.now;
  Date.now = () => now() + ms;
  globalThis.Date = new Proxy(Date, {
    construct: (Real, given, made) => Reflect.construct(Real, given.length > 0 ? given : [Real.now()], made),
  });
}

/** How far the clock of this process is ahead of the real one. */
const clockAhead = () => Math.round(Date.now() - performance.timeOrigin - performance.now());

module.exports = { playedDay, noon, putClockForward, clockAhead };
