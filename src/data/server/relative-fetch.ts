import { API_ORIGIN } from "@/platform/server-origin";
import { sessionRequest } from "./transport";

/**
 * Requests a path of the server outside the request core, with the session if there is one: error reports, log
 * batches, the account check while typing. Everything else goes through `api`.
 */
export async function relativeFetch(path: string, init: RequestInit = {}): Promise<Response> {
  const session = await sessionRequest();
  return fetch(`${API_ORIGIN}${path}`, {
    ...init,
    credentials: session.credentials,
    headers: { ...(init.headers as Record<string, string> | undefined), ...session.headers },
  });
}
