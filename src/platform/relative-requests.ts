interface Settings {
  origin: string;
  headers: () => Record<string, string>;
}

let settings: Settings | null = null;

/** Says where paths that begin with "/" lead, and which headers such a request carries. */
export function configureRelativeRequests(next: Settings): void {
  settings = next;
}

/** Requests a path of the server outside the request core: error reports, log batches. */
export function relativeFetch(path: string, init: RequestInit = {}): Promise<Response> {
  const headers = { ...(init.headers as Record<string, string> | undefined), ...settings?.headers() };
  return fetch(`${settings?.origin ?? ""}${path}`, { ...init, headers });
}
