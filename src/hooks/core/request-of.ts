import { isLocalStorageMode } from "@/data/device/storage-mode";
import type { RequestOptions } from "@/data/server/api";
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
  const carryOut = (request: Body) =>
    device && isLocalStorageMode() ? device(request) : send(request, options);
  if (!renew) return () => carryOut(body);
  const newest = await renew.read(body, options);
  const request = renew.form(body, newest as never);
  return request ? () => carryOut(request as Body) : async () => newest;
}
