/** How long something with an action stays, in milliseconds. A browser has no setting for it. */
export const accessibleTimeout = (planned: number): number => planned;
