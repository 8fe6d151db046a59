// Runs in every test file, after `setup.ts`. Imports only these two modules of the testing library: the whole library
// would slow down every test of a plain function.
import { validateStringsRenderedWithinText } from "@testing-library/react-native/build/helpers/string-validation";
import { screen } from "@testing-library/react-native/build/screen";
import { openSheets } from "./open-sheets";

// Runs before the cleanup of the testing library, which is loaded later: hooks run in the order of their registration.
afterEach(() => {
  if (openSheets.count > 0) require("./finger").checkOpenSheets();
  // On a phone, text outside of `Text` crashes the app.
  if (!screen.isDetached) validateStringsRenderedWithinText(screen.toJSON());
});
