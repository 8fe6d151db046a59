import { type Line, milliseconds, type Place } from "../line";
import { openSignInForm } from "./sign-in";

const LETTERS = "abcdefghijklmnopqrst";

const typing = async (place: Place, which: "app" | "empty", field: string) => {
  const page = await place.open(which);
  if (which === "app") await openSignInForm(page);
  const input = page.getByTestId(field);
  // The field can't be edited before its page has opened.
  await input.waitFor();
  await input.focus();
  const time = await milliseconds(async () => {
    await page.keyboard.type(LETTERS);
    await page.waitForFunction(
      ([id, text]) => (document.querySelector(`[data-testid="${id}"]`) as HTMLInputElement)?.value === text,
      [field, LETTERS],
    );
  });
  await page.context().close();
  return time / LETTERS.length;
};

export const typingLine: Line = {
  name: "a letter typed in the sign-in form",
  unit: "ms",
  limit: 50,
  measure: async (place) => ({
    app: await typing(place, "app", "sign-in-name"),
    empty: await typing(place, "empty", "field"),
  }),
};
