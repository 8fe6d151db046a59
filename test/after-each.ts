// Runs in every test file, after `setup.ts`. Imports only these two modules of the testing library: the whole library
// would slow down every test of a plain function.
import { validateStringsRenderedWithinText } from "@testing-library/react-native/build/helpers/string-validation";
import * as rendered from "@testing-library/react-native/build/screen";
import { openSheets } from "./open-sheets";

/**
 * Lets Jest print an element as its name. Otherwise a failed `expect(element).toBeNull()` prints React's tree for 100 ms:
 * a `waitFor` around it would do so at each try, and time out on a busy machine.
 */
const { setRenderResult } = rendered;
Object.assign(rendered, {
  setRenderResult: (result: Parameters<typeof setRenderResult>[0]) => {
    setRenderResult(result);
    Object.getPrototypeOf(result.UNSAFE_root).toJSON = function (this: { type: unknown }) {
      return `<${String((this.type as { name?: string }).name ?? this.type)}>`;
    };
  },
});

// Runs before the cleanup of the testing library, which is loaded later: hooks run in the order of their registration.
afterEach(() => {
  if (openSheets.count > 0) require("./finger").checkOpenSheets();
  // On a phone, text outside of `Text` crashes the app.
  const { screen } = rendered;
  if (!screen.isDetached) validateStringsRenderedWithinText(screen.toJSON());
});
