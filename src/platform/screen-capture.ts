/** A picture of all that the app shows: the address of a JPEG file, and how to delete that. */
export async function captureScreenFile(quality: number): Promise<{ uri: string; release: () => void }> {
  const { captureScreen, releaseCapture } = await import("react-native-view-shot");
  const uri = await captureScreen({ format: "jpg", quality, result: "tmpfile" });
  return { uri, release: () => releaseCapture(uri) };
}
