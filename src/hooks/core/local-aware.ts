import { recordsImported } from "@/data/device/move-to-phone";
import { isLocalStorageMode } from "@/data/device/storage-mode";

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
