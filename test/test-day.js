// The date on which all tests run: always the same working day in the middle of a month, so that what passes today
// passes on any other day. `KORVANE_DAY` sets another one.

/** @type {string} */
const testDay = process.env.KORVANE_DAY || "2027-06-16";

/** Noon of that day, wherever the tests run. */
const noon = new Date(`${testDay}T12:00`).getTime();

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

module.exports = { testDay, noon, putClockForward, clockAhead };
