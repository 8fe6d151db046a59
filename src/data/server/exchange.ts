import { RequestError } from "./request-error";

/** How a phone words a request to which nobody has answered; all who judge failures know it. */
export const NO_CONNECTION = "Network request failed";

/** A page for people, which a hotel or a gateway has put in place of the platform's answer. */
export const isPage = (text: string): boolean => text.trimStart().startsWith("<");

/** Reads a good answer. One that can't be read is none of the platform's. */
export function parsed<Answer>(text: string): Answer {
  try {
    return JSON.parse(text);
  } catch (cause) {
    throw new Error(NO_CONNECTION, { cause });
  }
}

interface Exchange {
  response: Response;
  /** The answer's body. Reading it has a deadline of its own, as long as the one for the answer's head. */
  text: () => Promise<string>;
}

/** One request under a deadline. Waits for the answer's head only. */
export async function exchange(address: string, init: RequestInit, deadline: number): Promise<Exchange> {
  const abort = new AbortController();
  const passOn = () => abort.abort();
  const { signal } = init;
  if (signal?.aborted) passOn();
  else signal?.addEventListener("abort", passOn);
  try {
    const response = await within(deadline, abort, fetch(address, { ...init, signal: abort.signal }));
    return { response, text: () => within(deadline, abort, response.text()) };
  } finally {
    signal?.removeEventListener("abort", passOn);
  }
}

/** Waits for a job at most so long; then fails with "TIMEOUT" and aborts it. */
export async function within<T>(deadline: number, abort: AbortController, job: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      // First the reason, then the abort: its own error would come too late to be heard.
      reject(new RequestError(`Request timed out after ${deadline} ms`, { code: "TIMEOUT" }));
      abort.abort();
    }, deadline);
  });
  try {
    return await Promise.race([job, late]);
  } finally {
    clearTimeout(timer);
  }
}
