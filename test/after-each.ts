// Runs in every test file, after `setup.ts`.
import { openSheets } from "./open-sheets";

// Before the testing library clears the screen: it is loaded later, and what was said first is done first.
afterEach(() => {
  if (openSheets.count > 0) require("./finger").checkOpenSheets();
});
