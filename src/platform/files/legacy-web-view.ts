import { Directory, Paths } from "expo-file-system";

/** An earlier build ran inside a web view and left its data behind: they only take room. */
export function deleteLegacyWebViewData(): void {
  const places = [
    () => new Directory(Paths.document.parentDirectory, "app_webview"),
    () => new Directory(Paths.cache, "WebView"),
  ];
  for (const place of places)
    try {
      const directory = place();
      if (directory.exists) directory.delete();
    } catch {
      // The next start tries again.
    }
}
