import type { PickedFile } from "./form-file";

/** In the browser the picked file is an address of the page, whose content goes in as a blob. */
export async function appendFile(form: FormData, field: string, picked: PickedFile): Promise<void> {
  const content = await (await fetch(picked.uri)).blob();
  const type = picked.type ?? "image/jpeg";
  form.append(field, new Blob([content], { type }), picked.name ?? picked.fileName ?? "upload.jpg");
}
