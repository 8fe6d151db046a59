import { type ReactNode, useState } from "react";

interface OnceAllowedProps {
  isAllowed: boolean;
  children: ReactNode;
}

/**
 * A step that needs a permission. An open one stays when the permission is withdrawn, so that no input is lost; the
 * server refuses what is no longer allowed.
 */
export function OnceAllowed({ isAllowed, children }: OnceAllowedProps) {
  const [wasAllowed, setWasAllowed] = useState(isAllowed);
  if (isAllowed && !wasAllowed) setWasAllowed(true);
  return wasAllowed ? children : null;
}
