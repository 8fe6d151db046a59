import { useWrite } from "../core/write";

/**
 * `useWrite` that resolves once the invalidated queries have been refetched, or have failed. Staff return from a form
 * to its list, which must neither lack what was saved nor offer outdated rows.
 */
export const useStaffWrite: typeof useWrite = (write, options) =>
  useWrite({ awaitsRefetch: true, ...write }, options);
