import { recordsImported } from "@/data/device/move-to-phone";
import { isLocalStorageMode, LOCAL_MODE } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";

/**
 * A reading that goes to the device where the data live there, else to the server. Where they live is asked at every
 * run, so a function that was made once and kept follows a move. What a move is still bringing is waited for.
 */
export const localAware =
  <Answer>(server: () => Promise<Answer>, device: () => Promise<NoInfer<Answer>>) =>
  async (): Promise<Answer> => {
    if (!isLocalStorageMode()) return server();
    await recordsImported();
    return device();
  };

/**
 * The same for what the queue reads while it sends: a move waits for the end of that, so nothing there may wait for the
 * move. It comes to that where somebody signs in meanwhile.
 */
export const localAwareInQueue = async <Answer>(
  server: () => Promise<Answer>,
  device: () => Promise<NoInfer<Answer>>,
): Promise<Answer> => {
  if (!isLocalStorageMode()) return server();
  if (readStorageMove()?.to === LOCAL_MODE) throw new Error("The data are being moved");
  return device();
};
