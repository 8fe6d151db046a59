import { useEffect, useEffectEvent } from "react";
import { serially } from "@/data/serially";
import type { LiveWorkoutActivityProps } from "@/domain/training/live-card";
import { type LiveActivity, liveActivityService } from "@/platform/live-activity";

type Content = LiveWorkoutActivityProps & { logoUri: string };

let current: LiveActivity<Content> | null = null;
let logo: Promise<string> | undefined;

const service = () => liveActivityService<Content>();

// A queue, so that the end never overtakes an earlier update.
const inTurn = (job: () => Promise<void>): Promise<void> =>
  serially("live workout", job).catch(() => undefined);

const endAllOf = (activities: readonly (LiveActivity<Content> | null)[]) =>
  Promise.all(activities.map((activity) => activity?.end().catch(() => undefined)));

async function apply(props: LiveWorkoutActivityProps): Promise<void> {
  const activities = service();
  if (!activities) return;
  try {
    logo ??= activities.shareLogo().catch(() => "");
    const content = { ...props, logoUri: await logo };
    if (current) await current.update(content);
    else {
      await endAllOf(activities.listed());
      current = await activities.start(content);
    }
  } catch {
    // The next update starts a new card.
    current = null;
  }
}

/** Shows a workout outside the app, if the phone supports that. */
export const showLiveWorkoutActivity = (props: LiveWorkoutActivityProps): Promise<void> =>
  inTurn(() => apply(props));

const endLiveWorkoutActivities = (): Promise<void> =>
  inTurn(async () => {
    const shown = new Set([current, ...(service()?.listed() ?? [])]);
    current = null;
    await endAllOf([...shown]);
  });

/** Updates the card whenever `props` change, and removes it if they are null. */
export function useLiveWorkoutActivity(props: LiveWorkoutActivityProps | null): void {
  const text = props && JSON.stringify(props);
  const isShown = text !== null;
  useEffect(() => {
    if (text !== null) void showLiveWorkoutActivity(JSON.parse(text));
  }, [text]);
  useEffect(() => (isShown ? () => void endLiveWorkoutActivities() : undefined), [isShown]);
}

/** Listens to the card's buttons. `onAction` gets the name of the action. */
export function useLiveWorkoutActivityActions(enabled: boolean, onAction: (action: string) => void): void {
  const hear = useEffectEvent(onAction);
  useEffect(() => {
    if (!enabled) return;
    return service()?.onPress((target) => {
      if (target) hear(target);
    });
  }, [enabled]);
}
