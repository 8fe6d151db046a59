/** A screenshot of the app: the URI of a JPEG file, and a function that deletes it. */
export async function captureScreenFile(quality: number): Promise<{ uri: string; release: () => void }> {
  const { captureScreen, releaseCapture } = await import("react-native-view-shot");
  const uri = await captureScreen({ format: "jpg", quality, result: "tmpfile" });
  return { uri, release: () => releaseCapture(uri) };
}
