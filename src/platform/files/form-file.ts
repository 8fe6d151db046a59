import { File } from "expo-file-system";

/** A file that the person has picked, as the pickers describe it. */
export interface PickedFile {
  uri: string;
  name?: string | null;
  fileName?: string | null;
  type?: string | null;
}

/** A picked file as a part of a form; its bytes are read when the request is written. */
export const formFilePart = (picked: PickedFile) => ({
  name: picked.name ?? picked.fileName ?? "upload.jpg",
  type: picked.type ?? "image/jpeg",
  bytes: () => new File(picked.uri).bytes(),
});

/** Adds a picked file to a form. */
export async function appendFile(form: FormData, field: string, picked: PickedFile): Promise<void> {
  form.append(field, formFilePart(picked) as unknown as Blob);
}
