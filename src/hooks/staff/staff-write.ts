import { useWrite } from "../core/write";

/**
 * What staff change stands in a list behind their form. The write ends when that list has been read again: nothing that
 * is stored looks unsaved then, and no row can be tapped that isn't so any more. A list that can't be read holds
 * nothing up.
 */
export const useStaffWrite: typeof useWrite = (write, options) =>
  useWrite({ waits: true, ...write }, options);
