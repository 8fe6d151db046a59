import NetInfo from "@react-native-community/netinfo";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import { library } from "@/data/server/endpoints/library";
import * as clock from "@/platform/clock";
import * as network from "@/platform/network";
import { withCache } from "../../../test/with-cache";
import { useBarcodeLookup } from "./use-barcode-lookup";

const report = jest.mocked(NetInfo.addEventListener).mock.calls[0]?.[0] as (state: object) => void;
const lookUp = jest.spyOn(library, "foodByBarcode");
const isOnline = jest.spyOn(network, "currentlyOnline");
let time = 10_000;
jest.spyOn(clock, "now").mockImplementation(() => time);

const onFound = jest.fn();
const FOOD = { id: "laban" };

beforeEach(() => {
  jest.clearAllMocks();
  lookUp.mockResolvedValue({ data: { food: FOOD } });
  isOnline.mockReturnValue(true);
});

function scanner() {
  const view = renderHook(({ isOpen }: { isOpen: boolean }) => useBarcodeLookup(isOpen, onFound), {
    wrapper: withCache().wrapper,
    initialProps: { isOpen: true },
  });
  const read = (text: string) => act(async () => view.result.current.read?.(text));
  return { ...view, read };
}
const codes = () => lookUp.mock.calls.map(([code]) => code);

test("a code is looked up by its digits, and not again while the camera still sees it", async () => {
  const { read } = scanner();
  await read("no code");
  await read("40-0000 1");
  expect(onFound).toHaveBeenCalledWith(FOOD, { barcode: "4000001", source: "catalogue" });
  time += 2499;
  await read("4000001");
  await read("4000002");
  time += 2500;
  await read("4000002");
  expect(codes()).toEqual(["4000001", "4000002", "4000002"]);
});

test.each([
  [{ status: 404 }, "notFound", true],
  [{ status: 500 }, "unavailable", true],
  [{ status: 422, code: "BARCODE_DATA_UNUSABLE" }, "unusable", true],
  [{ status: 404, code: "BARCODE_SOURCE_UNAVAILABLE" }, "unavailable", false],
  [null, "notFound", true],
])("%p ends in %s; by hand: %s", async (failure, text, canAddManually) => {
  if (failure) lookUp.mockRejectedValue(Object.assign(new Error("No"), failure));
  else lookUp.mockResolvedValue({ data: {} });
  const { result, read } = scanner();
  time += 5000;
  await read("4000003");
  await waitFor(() => expect(result.current.failure).toMatchObject({ canAddManually }));
  expect(result.current.failure?.messageKey).toBe(`mobile.barcodeScanner.${text}`);
  expect(result.current.read).toBeUndefined();
  act(() => result.current.scanAgain());
  await read("4000003");
  expect(codes()).toEqual(["4000003"]);
});

test("offline no request is sent, and a response after closing is ignored", async () => {
  const { result, read, rerender } = scanner();
  isOnline.mockReturnValue(false);
  await read("4000004");
  expect(result.current.failure).toMatchObject({ messageKey: "mobile.barcodeScanner.offline" });
  expect(lookUp).not.toHaveBeenCalled();

  isOnline.mockReturnValue(true);
  act(() => result.current.scanAgain());
  let arrive = (_answer: { data: { food: typeof FOOD } }) => {};
  lookUp.mockReturnValue(new Promise((done) => (arrive = done)));
  await read("4000005");
  rerender({ isOpen: false });
  await act(async () => arrive({ data: { food: FOOD } }));
  expect(onFound).not.toHaveBeenCalled();
});

test("if Android reports no internet, codes are still looked up as long as the server responds", async () => {
  isOnline.mockRestore();
  const fetched = jest.spyOn(globalThis, "fetch");
  const ask = () => api.get("/users/me").catch(() => undefined);
  const canLookUp = async () => {
    const { read } = scanner();
    lookUp.mockClear();
    await read("4000004");
    return lookUp.mock.calls.length > 0;
  };
  report({ isConnected: true, isInternetReachable: false });
  expect(await canLookUp()).toBe(false);
  // The page of a captive portal is no valid response.
  fetched.mockImplementation(async () => new Response("<html>"));
  await ask();
  expect(await canLookUp()).toBe(false);
  fetched.mockImplementation(async () => new Response("{}"));
  await ask();
  expect(await canLookUp()).toBe(true);

  fetched.mockRejectedValue(new TypeError("Network request failed"));
  await ask();
  expect(await canLookUp()).toBe(true);
  await ask();
  expect(await canLookUp()).toBe(false);

  fetched.mockImplementation(async () => new Response(null, { status: 204 }));
  await ask();
  expect(await canLookUp()).toBe(true);
  report({ isConnected: false, isInternetReachable: false });
  expect(await canLookUp()).toBe(false);
  // The next network may have no internet access.
  report({ isConnected: true, isInternetReachable: false });
  expect(await canLookUp()).toBe(false);
  fetched.mockRestore();
});
