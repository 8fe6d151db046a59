/** Draws the page again, into a data URL, as a browser has no file for it. */
export async function captureScreenFile(quality: number): Promise<{ uri: string; release: () => void }> {
  const { captureScreen } = await import("react-native-view-shot");
  const uri = await captureScreen({ format: "jpg", quality, result: "data-uri" });
  return { uri, release: () => undefined };
}
