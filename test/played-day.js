// The day on which everything is tested: always the same, a working day in the middle of a month, so that what passes
// today passes on every other day. `KORVANE_DAY` names another one.

/** @type {string} */
const playedDay = process.env.KORVANE_DAY || "2027-06-16";

/** Noon of that day, wherever the tests run. */
const noon = new Date(`${playedDay}T12:00`).getTime();

/**
 * Puts the clock of whatever runs this forward. Timers, cookies and what the browser itself stores go on with the real
 * one. Pages get it as text, so it needs nothing from outside.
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
