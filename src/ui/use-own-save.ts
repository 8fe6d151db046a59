import { useState } from "react";

/**
 * For forms that lock while they are saved: `isSaving` may also be about an earlier opening of the form, whose save is
 * still in flight. `isLocked` is true only for a save that was started in this one.
 */
export function useOwnSave<Values extends unknown[]>(isSaving: boolean, onSave: (...values: Values) => void) {
  const [hasSaved, setHasSaved] = useState(false);
  const save = (...values: Values) => {
    setHasSaved(true);
    onSave(...values);
  };
  return { isLocked: isSaving && hasSaved, save };
}
