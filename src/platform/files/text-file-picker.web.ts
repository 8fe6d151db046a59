import { TextFile } from "./text-file.web";

export const pickTextFile = (types: string[]): Promise<{ open: () => Promise<TextFile> } | null> =>
  new Promise((resolve) => {
    const input = Object.assign(document.createElement("input"), { type: "file", accept: types.join() });
    input.onchange = () => {
      const [file] = input.files ?? [];
      resolve(file ? { open: async () => new TextFile(file) } : null);
    };
    input.oncancel = () => resolve(null);
    input.click();
  });
