import { recordsImported } from "@/data/device/move-to-phone";
import { isLocalStorageMode, LOCAL_MODE } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";

/**
 * Reads from the device in device-only mode, else from the server. The mode is checked on every call, so that a stored
 * function follows a move. Waits for records that a move is still importing.
 */
export const localAware =
  <Answer>(server: () => Promise<Answer>, device: () => Promise<NoInfer<Answer>>) =>
  async (): Promise<Answer> => {
    if (!isLocalStorageMode()) return server();
    await recordsImported();
    return device();
  };

/**
 * The same for reads within a queue pass. It must not wait for a move, which itself waits for the pass: a deadlock,
 * possible after a sign-in meanwhile.
 */
export const localAwareInQueue = async <Answer>(
  server: () => Promise<Answer>,
  device: () => Promise<NoInfer<Answer>>,
): Promise<Answer> => {
  if (!isLocalStorageMode()) return server();
  if (readStorageMove()?.to === LOCAL_MODE) throw new Error("The data are being moved");
  return device();
};
