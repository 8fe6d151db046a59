import { type Reply, unwrap } from "./replies";

/** The staff screens that are about money. */
export const PAYMENT_SCREEN_IDS: readonly string[] = ["payments", "bills"];

/** Whether the platform has payments switched on: only `true` counts. */
export const readPaymentsLive = (reply: Reply<{ paymentsLive?: unknown }>): boolean =>
  unwrap(reply)?.paymentsLive === true;

/** The screens that a workspace offers: while payments are off, none that is about money. */
export const withoutPaymentScreens = <Screen extends { id: string }>(
  screens: readonly Screen[],
  isLive: unknown,
): readonly Screen[] =>
  isLive === true ? screens : screens.filter(({ id }) => !PAYMENT_SCREEN_IDS.includes(id));

interface NamedScreen<Id> {
  id: Id;
  /** Other ids by which links may ask for it: those of screens that only other workspaces have. */
  alsoFor?: readonly string[];
}

/** The screen that was asked for, else the first: a link may name one that isn't offered. */
export const resolveVisibleScreen = <Id extends string>(
  screens: readonly NamedScreen<Id>[],
  requested?: string | null,
): Id | undefined =>
  (
    screens.find(({ id }) => id === requested) ??
    screens.find(({ alsoFor }) => requested && alsoFor?.includes(requested)) ??
    screens[0]
  )?.id;
