import { isLocalStorageMode } from "@/data/device/storage-mode";

/**
 * A reading that goes to the device where the data live there, else to the server. Where they live is asked at every
 * run, so a function that was made once and kept follows a move.
 */
export const localAware =
  <Answer>(server: () => Promise<Answer>, device: () => Promise<Answer>) =>
  (): Promise<Answer> =>
    isLocalStorageMode() ? device() : server();
