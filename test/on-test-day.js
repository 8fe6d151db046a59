// Preloaded, since some modules read the date as soon as they are loaded.
const { noon, putClockForward } = require("./test-day");

putClockForward(noon - Date.now());
