import { type Line, milliseconds, type Place } from "../line";

const opening = async (place: Place, which: "app" | "empty", usable: string) => {
  let close = async () => undefined as unknown;
  const time = await milliseconds(async () => {
    const page = await place.open(which);
    close = () => page.context().close();
    await page.getByTestId(usable).waitFor();
  });
  await close();
  return time;
};

export const startUp: Line = {
  name: "start until the first screen can be used",
  unit: "ms",
  limit: 2000,
  measure: async (place) => ({
    app: await opening(place, "app", "sign-in"),
    empty: await opening(place, "empty", "field"),
  }),
};
