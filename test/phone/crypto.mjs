// The native side of react-native-quick-crypto, as far as the app uses it: the encryption of backups.
import { createCipheriv, createDecipheriv, pbkdf2 } from "node:crypto";
import { promisify } from "node:util";

const derive = promisify(pbkdf2);

/** @returns the classes by the names under which the app asks for their objects */
export function cryptoObjects(app) {
  const { global } = app;
  const buffer = (bytes) => new global.Uint8Array(bytes).buffer;
  const createCipher = ({ isCipher, cipherType, cipherKey, iv }) => {
    const [key, nonce] = [Buffer.from(cipherKey), Buffer.from(iv)];
    const cipher = (isCipher ? createCipheriv : createDecipheriv)(cipherType, key, nonce);
    return {
      update: (data) => buffer(cipher.update(Buffer.from(data))),
      final: () => buffer(cipher.final()),
      getAuthTag: () => buffer(cipher.getAuthTag()),
      setAuthTag: (tag) => Boolean(cipher.setAuthTag(Buffer.from(tag))),
    };
  };
  return {
    Cipher: { getCipherInfo: () => app.give({ keyLength: 32, ivLength: 12 }) },
    CipherFactory: { createCipher },
    Pbkdf2: {
      pbkdf2: (password, salt, ...how) =>
        app.promise(derive(Buffer.from(password), Buffer.from(salt), ...how).then(buffer)),
    },
    Utils: {
      bufferToString: (bytes, encoding, start, end) => Buffer.from(bytes).toString(encoding, start, end),
      stringToBuffer: (text, encoding) => buffer(Buffer.from(text, encoding)),
    },
  };
}
