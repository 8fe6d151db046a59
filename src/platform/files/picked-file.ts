import { File } from "expo-file-system";

/** The whole content of a file that the person has picked, as base64 text. */
export const readAsBase64 = (address: string): Promise<string> => new File(address).base64();
