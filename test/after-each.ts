// Runs in every test file, after `setup.ts`.
// These two alone: the whole library would slow down every test of a plain function.
import { validateStringsRenderedWithinText } from "@testing-library/react-native/build/helpers/string-validation";
import { screen } from "@testing-library/react-native/build/screen";
import { openSheets } from "./open-sheets";

// Before the testing library clears the screen: it is loaded later, and what was said first is done first.
afterEach(() => {
  if (openSheets.count > 0) require("./finger").checkOpenSheets();
  // On a phone a text outside `Text` ends the app.
  if (!screen.isDetached) validateStringsRenderedWithinText(screen.toJSON());
});
