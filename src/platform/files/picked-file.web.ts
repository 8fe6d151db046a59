import { base64OfBlob } from "./blob-text";

/** In the browser a picked file is an address of the page. */
export const readAsBase64 = async (address: string): Promise<string> =>
  base64OfBlob(await (await fetch(address)).blob());
