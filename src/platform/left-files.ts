import { Directory, Paths } from "expo-file-system";

/** Where files lie that were only needed on the way: parcels for the server, and copies of what somebody has picked. */
const FOLDERS = ["parcels", "DocumentPicker"];

/** Deletes what was on its way when the app was closed. */
export function deleteLeftFiles(): void {
  for (const name of FOLDERS)
    try {
      const folder = new Directory(Paths.cache, name);
      if (folder.exists) folder.delete();
    } catch {
      // The next start tries again.
    }
}
