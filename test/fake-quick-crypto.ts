import { createCipheriv, createDecipheriv, pbkdf2 } from "node:crypto";

// react-native-quick-crypto for tests, on Node's own.
export { createCipheriv, createDecipheriv, pbkdf2 };

export const { Buffer } = globalThis;

export const binaryLikeToArrayBuffer = (text: string, encoding: BufferEncoding): ArrayBuffer =>
  new Uint8Array(Buffer.from(text, encoding)).buffer;

export const ab2str = (bytes: ArrayBuffer, encoding: BufferEncoding, start?: number, end?: number): string =>
  Buffer.from(bytes).toString(encoding, start, end);
