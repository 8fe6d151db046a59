// Loaded before all others: some files ask for the day as soon as they are read.
const { noon, putClockForward } = require("./played-day");

putClockForward(noon - Date.now());
