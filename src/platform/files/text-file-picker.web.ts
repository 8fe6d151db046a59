export const pickTextFile = (types: string[]): Promise<{ read: () => Promise<string> } | null> =>
  new Promise((resolve) => {
    const input = Object.assign(document.createElement("input"), { type: "file", accept: types.join() });
    input.onchange = () => {
      const [file] = input.files ?? [];
      resolve(file ? { read: () => file.text() } : null);
    };
    input.oncancel = () => resolve(null);
    input.click();
  });
