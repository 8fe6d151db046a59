import NetInfo, { type NetInfoState } from "@react-native-community/netinfo";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { Text } from "react-native";
import { clearMediaCache } from "@/data/device/media-cache";
import { watchDeviceSignals } from "@/platform/lifecycle/device-signals";
import { API_ORIGIN } from "@/platform/server-origin";
import { AppImage } from "@/ui/images/AppImage";
import "./RootLayout";

jest.mock("expo-image", () => ({ Image: "Image" }));
jest.mock("@/platform/pictures/shown-pictures", () => ({ forgetShownPictures: async () => undefined }));

watchDeviceSignals();
const connect = (isConnected: boolean) => {
  const [[listener] = []] = jest.mocked(NetInfo.addEventListener).mock.calls.slice(-1);
  listener?.({ isConnected } as NetInfoState);
};

const network = jest.fn(async (address: string) => new Response(address));
const realFetch = globalThis.fetch;
beforeAll(() => {
  globalThis.fetch = ((address) => network(String(address))) as typeof fetch;
});
afterAll(() => {
  globalThis.fetch = realFetch;
});
beforeEach(async () => {
  connect(true);
  network.mockClear();
  await clearMediaCache();
});

const picture = () => screen.UNSAFE_getByType("Image" as never).props;
const shown = () => picture().source.uri;
const settled = () => act(async () => await new Promise(setImmediate));

test("a picture is cached for offline use, and doesn't fade in again when its copy replaces it", async () => {
  const { unmount } = render(<AppImage src=" /media/a.jpg " />);
  expect(shown()).toBe(`${API_ORIGIN}/media/a.jpg`);
  fireEvent(screen.UNSAFE_getByType("Image" as never), "display");
  expect(picture().transition).toBe(120);
  await waitFor(() => expect(shown()).toMatch(/^file:/));
  expect(picture().transition).toBe(0);
  unmount();

  connect(false);
  render(<AppImage src="/media/a.jpg" />);
  await waitFor(() => expect(shown()).toMatch(/^file:/));
  expect(network).toHaveBeenCalledTimes(1);

  // The stored file may turn out not to be a picture.
  fireEvent(screen.UNSAFE_getByType("Image" as never), "error");
  expect(shown()).toBe(`${API_ORIGIN}/media/a.jpg`);
});

test("a picture that can't be loaded shows its fallback until it loads", async () => {
  connect(false);
  render(<AppImage src="/media/gone.jpg" fallback={<Text>Upper legs</Text>} />);
  await settled();
  const tell = (event: string) => fireEvent(screen.UNSAFE_getByType("Image" as never), event);
  expect(screen.queryByText("Upper legs")).toBeNull();
  tell("error");
  expect(screen.getByText("Upper legs")).toBeTruthy();
  tell("display");
  expect(screen.queryByText("Upper legs")).toBeNull();
});

test("a late response never shows the previous source's picture", async () => {
  const answers: Record<string, () => void> = {};
  network.mockImplementation(
    (address) =>
      new Promise((answer) => {
        answers[address.slice(-5)] = () => answer(new Response(address));
      }),
  );
  const { rerender } = render(<AppImage src="/media/a.jpg" />);
  await waitFor(() => expect(answers).toHaveProperty(["a.jpg"]));
  rerender(<AppImage src="/media/b.jpg" />);
  expect([shown(), picture().recyclingKey]).toEqual([`${API_ORIGIN}/media/b.jpg`, "/media/b.jpg"]);
  await waitFor(() => expect(answers).toHaveProperty(["b.jpg"]));
  answers["a.jpg"]?.();
  await settled();
  expect(shown()).toBe(`${API_ORIGIN}/media/b.jpg`);
  answers["b.jpg"]?.();
  await waitFor(() => expect(shown()).toMatch(/^file:/));
  network.mockImplementation(async (address) => new Response(address));
});

test("nothing is downloaded offline, and an error response isn't cached", async () => {
  connect(false);
  const { rerender } = render(<AppImage src="/media/new.jpg" />);
  await settled();
  expect(network).not.toHaveBeenCalled();

  connect(true);
  network.mockResolvedValueOnce(new Response("<html>Not found</html>", { status: 404 }));
  rerender(<AppImage src="/media/gone.jpg" />);
  await settled();
  expect(network).toHaveBeenCalledTimes(1);
  expect(shown()).toBe(`${API_ORIGIN}/media/gone.jpg`);
});

test.each([
  ["/exercises/filter/dumbel.png", "built in"],
  ["data:image/png;base64,AA", "as it is"],
  ["file:///photo.jpg", "as it is"],
  ["HTTPS://x.test/a.png", "refused"],
  ["blob:x", "refused"],
  ["a.png", "refused"],
  ["  ", "refused"],
  [null, "refused"],
])("%j is %s, and asks no server", async (src, outcome) => {
  render(<AppImage src={src} />);
  await settled();
  if (outcome === "refused") expect(screen.toJSON()).toBeNull();
  else if (outcome === "as it is") expect(shown()).toBe(src);
  else expect(picture().source).toBeTruthy();
  expect(network).not.toHaveBeenCalled();
});
