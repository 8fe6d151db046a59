let played = false;

/** Whether the launch animation has played in this run. From then on the brand mark is shown complete and at rest. */
export const launchAnimationHasPlayed = (): boolean => played;

export function markLaunchAnimationPlayed(): void {
  played = true;
}
