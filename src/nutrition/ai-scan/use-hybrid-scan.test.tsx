import { act, renderHook, waitFor } from "@testing-library/react-native";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { withCache } from "../../../test/with-cache";
import * as scanImage from "./scan-image";
import { useHybridScan } from "./use-hybrid-scan";

const sent = jest.spyOn(nutrition, "scanFoodImage");
const hash = jest.spyOn(scanImage, "hashImageFile");
jest.spyOn(scanImage, "compressScanImage").mockImplementation(async ({ uri, type }) => ({ uri, type }));

const PHOTO = { uri: "file:///meal.jpg", width: 4, height: 3, fileName: "meal.jpg", type: "image/jpeg" };

beforeEach(() => {
  jest.clearAllMocks();
  hash.mockResolvedValue("abc");
});

async function scanOf(photo = PHOTO) {
  const { wrapper } = withCache();
  const { result } = await renderHook(() => useHybridScan({ locale: "de" }), { wrapper });
  await act(async () => void result.current.choosePhoto(photo));
  return result;
}

test("a file that isn't a picture doesn't replace the photo", async () => {
  const scan = await scanOf();
  await act(async () =>
    expect(scan.current.choosePhoto({ ...PHOTO, uri: "b", type: "text/plain" })).toBe(false),
  );
  expect(scan.current.photo).toEqual(PHOTO);
  await act(async () => scan.current.setNote("x".repeat(600)));
  expect(scan.current.note).toHaveLength(500);
});

test("the form has its fields in order, and none for a blank note", async () => {
  sent.mockResolvedValue({ data: { items: [] } });
  const append = jest.spyOn(FormData.prototype, "append");
  const scan = await scanOf();
  await act(async () => scan.current.setNote("  "));
  await act(async () => void (await scan.current.analyze()));
  await act(async () => scan.current.setNote(" oil "));
  await act(async () => void (await scan.current.analyze()));
  const names = append.mock.calls.map(([name]) => name);
  const always = ["image", "sourceImageHash", "locale"];
  expect(names).toEqual([...always, ...always, "contextText"]);
  expect(append).toHaveBeenLastCalledWith("contextText", "oil");
  expect(scan.current.result).toEqual({ items: [] });
});

test("a cancelled analysis sends nothing, and its end doesn't end a newer one", async () => {
  let goOn = (_hash: string) => {};
  hash.mockImplementationOnce(() => new Promise((done) => (goOn = done)));
  sent.mockReturnValue(new Promise(() => {}));
  const scan = await scanOf();
  let first: Promise<unknown> | undefined;
  await act(async () => {
    first = scan.current.analyze();
  });
  await act(async () => new Promise((later) => setTimeout(later, 300)));
  await act(async () => scan.current.cancel());
  expect(scan.current.isAnalyzing).toBe(false);
  await act(async () => void scan.current.analyze());
  await act(async () => {
    goOn("late");
    expect(await first).toBeNull();
  });
  expect(scan.current.isAnalyzing).toBe(true);
  await act(async () => new Promise((later) => setTimeout(later, 300)));
  await waitFor(() => expect(sent).toHaveBeenCalledTimes(1));
  expect(scan.current.photo).toEqual(PHOTO);
});
