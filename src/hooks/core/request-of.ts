import { getLocalDataOwner } from "@/data/device/data-owner";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import type { RequestOptions } from "@/data/server/api";
import { RequestError } from "@/data/server/request-error";
import type { OutboxRow } from "./outbox-row";

/**
 * Forms the request of a write, from the record as it is by now where the row asks for that. What it gives carries
 * the write out: on the device for those who keep their data there, else on the server.
 */
export async function requestOf<Body>(
  { device, send, renew }: OutboxRow<Body>,
  body: Body,
  options: RequestOptions,
): Promise<() => Promise<unknown>> {
  const carryOut = async (request: Body) => {
    if (!device || !isLocalStorageMode()) return send(request, options);
    // The reading before it may take long. Whoever has signed in since would find it among their own records.
    if (options.owner !== undefined && options.owner !== getLocalDataOwner())
      throw new RequestError("This write belongs to another account", { status: 401, code: "OTHER_ACCOUNT" });
    return device(request);
  };
  if (!renew) return () => carryOut(body);
  const newest = await renew.read(body, options);
  const request = renew.form(body, newest as never);
  return request ? () => carryOut(request as Body) : async () => newest;
}
