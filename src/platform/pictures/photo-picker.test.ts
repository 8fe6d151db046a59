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

test("a picture has a name and a content type, even if the phone gives none", async () => {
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

test("returns null if the user cancels or the camera isn't allowed, and rejects for a file that isn't a picture", async () => {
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
