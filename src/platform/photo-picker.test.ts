import { launchCameraAsync, launchImageLibraryAsync, requestCameraPermissionsAsync } from "expo-image-picker";
import { CAMERA_BLOCKED, pickImageFromLibrary, takePhotoWithCamera } from "./photo-picker";

jest.mock("expo-image-picker", () => ({
  launchCameraAsync: jest.fn(),
  launchImageLibraryAsync: jest.fn(),
  requestCameraPermissionsAsync: jest.fn(),
}));
const library = jest.mocked(launchImageLibraryAsync);
const camera = jest.mocked(launchCameraAsync);
const permission = (granted: boolean, canAskAgain = true) =>
  jest.mocked(requestCameraPermissionsAsync).mockResolvedValue({ granted, canAskAgain } as never);

const answer = (more: object) =>
  ({ canceled: false, assets: [{ uri: "file:///a", width: 4, height: 3, type: "image", ...more }] }) as never;
const CANCELLED = { canceled: true, assets: null } as const;

test("a picture comes with a name and its content type, whatever the phone says of it", async () => {
  library.mockResolvedValueOnce(answer({ fileName: null }));
  expect(await pickImageFromLibrary()).toEqual({
    uri: "file:///a",
    width: 4,
    height: 3,
    fileName: "photo.jpg",
    type: "image/jpeg",
  });
  permission(true);
  camera.mockResolvedValueOnce(answer({ fileName: "a.png", mimeType: "image/png" }));
  expect(await takePhotoWithCamera()).toMatchObject({ fileName: "a.png", type: "image/png" });
});

test("nothing chosen and a camera that isn't allowed give none; a file that is no picture fails", async () => {
  library.mockResolvedValueOnce(CANCELLED);
  expect(await pickImageFromLibrary()).toBeNull();
  camera.mockClear();
  permission(false);
  expect(await takePhotoWithCamera()).toBeNull();
  permission(false, false);
  expect(await takePhotoWithCamera()).toBe(CAMERA_BLOCKED);
  expect(camera).not.toHaveBeenCalled();
  permission(true);
  camera.mockResolvedValueOnce(CANCELLED);
  expect(await takePhotoWithCamera()).toBeNull();
  library.mockResolvedValueOnce(answer({ width: 0, height: 0 }));
  await expect(pickImageFromLibrary()).rejects.toThrow();
});
