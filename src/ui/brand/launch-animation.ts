let played = false;

/** Whether the brand mark has already been drawn in this run; from then on it stands still and complete. */
export const launchAnimationHasPlayed = (): boolean => played;

export function markLaunchAnimationPlayed(): void {
  played = true;
}
