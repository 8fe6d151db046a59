import { type ReactNode, useState } from "react";

interface OnceAllowedProps {
  isAllowed: boolean;
  children: ReactNode;
}

/**
 * A step that only some may open. One that is open stays when the permission is withdrawn, with all that was entered
 * there; the platform refuses what isn't allowed any more.
 */
export function OnceAllowed({ isAllowed, children }: OnceAllowedProps) {
  const [wasAllowed, setWasAllowed] = useState(isAllowed);
  if (isAllowed && !wasAllowed) setWasAllowed(true);
  return wasAllowed ? children : null;
}
