import { type Build, type Line, milliseconds, type Place } from "../line";

/** Without the splash, whose length is fixed: people who want less motion don't see it. */
const opening = async (place: Place, which: Build, usable: string) => {
  let close = async () => undefined as unknown;
  const time = await milliseconds(async () => {
    const page = await place.open(which, "/", { reducedMotion: "reduce" });
    close = () => page.context().close();
    await page.getByTestId(usable).waitFor();
  });
  await close();
  return time;
};

export const startUp: Line = {
  name: "start until the first screen can be used",
  unit: "ms",
  ratioLimit: 1.5,
  measure: async (place) => ({
    app: await opening(place, "plain", "sign-in"),
    empty: await opening(place, "empty", "field"),
  }),
};

/** The scripts that the browser loads before a client's first screen; the rest is loaded on demand. */
const scriptsOfStart = async (place: Place, which: Build, usable: string) => {
  const page = await place.open(which);
  await page.getByTestId(usable).waitFor();
  const bytes = await page.evaluate(() =>
    (performance.getEntriesByType("resource") as PerformanceResourceTiming[])
      .filter(({ name }) => name.endsWith(".js"))
      .reduce((sum, { decodedBodySize }) => sum + decodedBodySize, 0),
  );
  await page.context().close();
  return bytes / 1000;
};

export const startSize: Line = {
  name: "size of what a start loads",
  unit: "kB",
  times: 1,
  measure: async (place) => ({
    app: await scriptsOfStart(place, "plain", "sign-in"),
    empty: await scriptsOfStart(place, "empty", "field"),
  }),
};
