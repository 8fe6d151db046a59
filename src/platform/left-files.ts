import { Directory, Paths } from "expo-file-system";

/** Folders of temporary files: uploads, and copies of files that the user has picked. */
const FOLDERS = ["parcels", "DocumentPicker"];

/** Deletes temporary files that were left when the app was closed. */
export function deleteLeftFiles(): void {
  for (const name of FOLDERS)
    try {
      const folder = new Directory(Paths.cache, name);
      if (folder.exists) folder.delete();
    } catch {
      // The next start tries again.
    }
}
