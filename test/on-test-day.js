// Preloaded, since some modules read the date as soon as they are loaded.
const { noon, putClockForward } = require("./test-day");

// The clock of another server is compared with this one.
if (!process.env.KORVANE_SERVER) putClockForward(noon - Date.now());
