import { downloadIntoCache, keepsFiles } from "@/platform/files/file-cache";

const FOLDER = "korvane-import";

/** Downloads a picture as a data URL; null if that fails. */
export async function downloadAsDataUrl(address: string): Promise<string | null> {
  try {
    if (!keepsFiles) return await readInBrowser(address);
    const file = await downloadIntoCache(FOLDER, address);
    const base64 = await file.base64();
    file.delete();
    return `data:image/jpeg;base64,${base64}`;
  } catch {
    return null;
  }
}

async function readInBrowser(address: string): Promise<string | null> {
  const response = await fetch(address);
  if (!response.ok || !response.headers.get("content-type")?.startsWith("image/")) return null;
  const content = await response.blob();
  return new Promise((done) => {
    const reader = new FileReader();
    reader.onloadend = () => done(typeof reader.result === "string" ? reader.result : null);
    reader.readAsDataURL(content);
  });
}

const ask = (address: string) => fetch(address, { method: "HEAD" }).catch(() => null);

/** Whether the server plainly says that a picture is no longer there. */
export const isPictureGone = async (address: string): Promise<boolean> =>
  [404, 410].includes((await ask(address))?.status ?? 0);

/** Whether the server refuses a picture. If not, its download failed because of the connection. */
export const isPictureRefused = async (address: string): Promise<boolean> =>
  (await ask(address))?.ok === false;
