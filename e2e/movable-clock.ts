/** Adds `sleepFor(ms)` to the page: puts its clock forward as if the phone had slept, without running timers. */
export const MOVABLE_CLOCK = `{
  let ahead = 0;
  window.sleepFor = (ms) => { ahead += ms; window.dispatchEvent(new Event("focus")); };
  window.Date = new Proxy(Date, {
    construct: (Real, given) => new Real(...(given.length > 0 ? given : [Real.now() + ahead])),
    get: (Real, name) => (name === "now" ? () => Real.now() + ahead : Real[name]),
  });
}`;
