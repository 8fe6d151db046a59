import { type Reply, unwrap } from "./replies";

/** Whether the platform's answer says that payments are on: only a plain yes counts. */
export const readPaymentsLive = (reply: unknown): boolean =>
  unwrap(reply as Reply<{ paymentsLive?: unknown }>)?.paymentsLive === true;
