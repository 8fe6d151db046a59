import { Image } from "expo-image";
import { cacheFileName } from "@/platform/files/cache-file-name";
import { cachedFileFor, listFiles } from "@/platform/files/file-cache";
import { API_ORIGIN } from "@/platform/server-origin";
import { File, Paths } from "../../../test/fake-file-system";
import {
  cacheMediaUrl,
  cacheMediaUrls,
  clearMediaCache,
  estimateMediaCacheBytes,
  forgetMediaUrl,
  getCachedMediaBlobUrl,
  isCacheableMediaUrl,
} from "./media-cache";

const FOLDER = "korvane-media";
const DAY = 24 * 60 * 60 * 1000;

/** Responds to each URL with its text; tests replace some responses by others, a delay or an error. */
const network = jest.fn(async (address: string) => new Response(address));
const realFetch = globalThis.fetch;
beforeAll(() => {
  globalThis.fetch = ((address) => network(String(address))) as typeof fetch;
});
afterAll(() => {
  globalThis.fetch = realFetch;
});
beforeEach(async () => {
  jest.useFakeTimers({ now: Date.now(), doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  network.mockClear();
  const emptied = [jest.spyOn(Image, "clearDiskCache"), jest.spyOn(Image, "clearMemoryCache")];
  await clearMediaCache();
  for (const cache of emptied) expect(cache).toHaveBeenCalled();
});
afterEach(() => jest.useRealTimers());

test.each([
  ["abc", "3772q3"],
  ["", "45h"],
  ["https://x.test/a.JPG?w=1.png", /^\w+\.jpg$/],
  ["https://x.test/a.folder", /^\w+$/],
])("the file of %j is called %s", (address, name) => {
  expect(cacheFileName(address)).toEqual(typeof name === "string" ? name : expect.stringMatching(name));
});

test.each([
  [" https://x.test/a.jpg", true],
  ["/media/a", true],
  ["media/a", false],
  ["data:image/png;base64,AA", false],
  ["file:///a.jpg", false],
  ["", false],
  [null, false],
])("%j can be cached: %s", (url, cacheable) => expect(isCacheableMediaUrl(url)).toBe(cacheable));

test("a picture is downloaded once and again after a week; if that fails, the old copy stays", async () => {
  expect(await getCachedMediaBlobUrl("/a.jpg")).toBe(`${API_ORIGIN}/a.jpg`);
  await cacheMediaUrls(["/a.jpg", "/a.jpg", `${API_ORIGIN}/a.jpg`, "data:x", null]);
  const kept = await getCachedMediaBlobUrl("/a.jpg");
  expect(kept).toMatch(/^file:.*korvane-media/);

  jest.setSystemTime(Date.now() + 6 * DAY);
  expect(await cacheMediaUrl("/a.jpg")).toBe(true);
  expect(network).toHaveBeenCalledTimes(1);

  jest.setSystemTime(Date.now() + 2 * DAY);
  network.mockResolvedValueOnce(new Response("<html>Not found</html>", { status: 404 }));
  expect(await cacheMediaUrl("/a.jpg")).toBe(false);
  expect(await new File(kept).text()).toBe(`${API_ORIGIN}/a.jpg`);
  expect(listFiles(FOLDER)).toHaveLength(1);

  network.mockResolvedValueOnce(new Response("new"));
  expect(await cacheMediaUrl("/a.jpg")).toBe(true);
  expect(await new File(kept).text()).toBe("new");
  expect(await estimateMediaCacheBytes()).toBe(3);
});

test("at most four downloads run in parallel, and none writes to the folder after it was cleared", async () => {
  const answers: (() => void)[] = [];
  network.mockImplementation(
    (address) => new Promise((answer) => answers.push(() => answer(new Response(address)))),
  );
  const all = Array.from({ length: 6 }, (_, at) => cacheMediaUrl(`/${at}.jpg`));
  expect(answers).toHaveLength(4);
  answers[0]?.();
  expect(await all[0]).toBe(true);
  await new Promise(setImmediate);
  expect(answers).toHaveLength(5);

  await clearMediaCache();
  for (const answer of answers) answer();
  expect(await Promise.all(all.slice(1))).toEqual([false, false, false, false, false]);
  expect(listFiles(FOLDER)).toEqual([]);
  network.mockImplementation(async (address) => new Response(address));
});

test("of 321 files, the oldest is deleted", async () => {
  await cacheMediaUrl("/oldest.jpg");
  jest.setSystemTime(Date.now() + 1000);
  for (let at = 1; at < 320; at++) new File(Paths.cache, FOLDER, `${at}.jpg`).write("x");
  await cacheMediaUrl("/newest.jpg");
  const exists = (name: string) => cachedFileFor(FOLDER, `${API_ORIGIN}${name}`).exists;
  expect([listFiles(FOLDER).length, exists("/oldest.jpg"), exists("/newest.jpg")]).toEqual([
    320,
    false,
    true,
  ]);
});

test("a deleted picture is deleted here, too, with the copy of the component that has shown it", async () => {
  await cacheMediaUrls(["/a.jpg", "/b.jpg"]);
  const shown = new File(Paths.cache, "shown.0");
  shown.create();
  jest.spyOn(Image, "getCachePathAsync").mockResolvedValueOnce(shown.path);
  await forgetMediaUrl("/a.jpg");
  expect(listFiles(FOLDER)).toHaveLength(1);
  expect(shown.exists).toBe(false);
});
