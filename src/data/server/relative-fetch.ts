import { API_ORIGIN } from "@/platform/server-origin";
import { sessionRequest } from "./transport";

/**
 * Requests a path of the server without `api`, but with the session if there is one: for error reports and log batches.
 */
export async function relativeFetch(path: string, init: RequestInit = {}): Promise<Response> {
  const session = await sessionRequest();
  return fetch(`${API_ORIGIN}${path}`, {
    ...init,
    credentials: session.credentials,
    headers: { ...(init.headers as Record<string, string> | undefined), ...session.headers },
  });
}
