import { getLocalDataOwner } from "@/data/device/data-owner";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import type { RequestOptions } from "@/data/server/api";
import { RequestError } from "@/data/server/request-error";
import type { OutboxRow } from "../changes/outbox-row";

/**
 * Builds the request of a write, from the current record if the row has `renew`. The returned function performs the
 * write: on the device in device-only mode, else on the server.
 */
export async function requestOf<Body>(
  { device, send, renew }: OutboxRow<Body>,
  body: Body,
  options: RequestOptions,
): Promise<() => Promise<unknown>> {
  const perform = async (request: Body) => {
    if (!device || !isLocalStorageMode()) return send(request, options);
    // Another account may have signed in during the read before, and would get this write in its own records.
    if (options.owner !== undefined && options.owner !== getLocalDataOwner())
      throw new RequestError("This write belongs to another account", { status: 401, code: "OTHER_ACCOUNT" });
    return device(request);
  };
  if (!renew) return () => perform(body);
  const newest = await renew.read(body, options);
  const request = renew.form(body, newest as never);
  return request ? () => perform(request as Body) : async () => newest;
}
