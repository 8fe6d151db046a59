import { Directory, Paths } from "expo-file-system";
import { listFiles } from "./file-cache";

/** Folders of temporary files: backups, exports, downloaded photos, and copies of files that the user has picked. */
const FOLDERS = ["parcels", "shared", "korvane-import", "DocumentPicker"];

/** Folders in which the pickers, the camera and the compression leave a copy of every picture. */
const PICTURES = ["ImagePicker", "ImageManipulator", "Camera"];

/** Deletes these copies, except for one that is still needed. */
export function deletePictureCopies(needed?: string): void {
  for (const name of PICTURES)
    try {
      for (const file of listFiles(name)) if (file.uri !== needed) file.delete();
    } catch {
      // The next start tries again.
    }
}

let isDone = false;

/** Deletes temporary files that were left when the app was closed. Only once: later ones may be in use. */
export function deleteLeftFiles(): void {
  if (isDone) return;
  isDone = true;
  for (const name of FOLDERS)
    try {
      const folder = new Directory(Paths.cache, name);
      if (folder.exists) folder.delete();
    } catch {
      // The next start tries again.
    }
}
