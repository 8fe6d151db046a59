import { TextFile } from "@/platform/files/text-file";
import { noteRequest } from "@/platform/network";
import { RequestError } from "./request-error";

/** React Native's message for a request without a response. `failure-kinds.ts` recognises it. */
export const NO_CONNECTION = "Network request failed";

/** Whether a response is an HTML page, which a captive portal has sent instead of the platform. */
export const isHtml = (text: string): boolean => text.trimStart().startsWith("<");

/**
 * Parses a successful response. One that isn't JSON doesn't come from the platform, so it counts as a lost connection.
 */
export function parseReply<Answer>(text: string): Answer {
  try {
    return JSON.parse(text);
  } catch (cause) {
    throw new Error(NO_CONNECTION, { cause });
  }
}

export interface Answered {
  response: Pick<Response, "ok" | "status">;
  /** The response's body. Reading it has its own timeout, as long as that for the headers. */
  text: () => Promise<string>;
  /** The same in pieces, for long responses: the timeout applies to each piece. */
  pieces?: () => AsyncGenerator<string>;
}

interface Exchange extends Answered {
  response: Response;
}

/** Sends a request with a timeout. Resolves once the response's headers are there. */
export async function fetchWithTimeout(
  address: string,
  init: RequestInit,
  timeoutMs: number,
): Promise<Exchange> {
  const abort = new AbortController();
  const response = await abortable(init.signal, abort, () =>
    withAbortTimeout(timeoutMs, abort, fetch(address, { ...init, signal: abort.signal })),
  );
  // Other responses are noted when their text is read; a 204 has none.
  if (response.status === 204) noteRequest("answered");
  return {
    response,
    text: () => noted(withAbortTimeout(timeoutMs, abort, response.text())),
    pieces: () => piecesOf(response, timeoutMs, abort),
  };
}

/** Uploads a file. The timeout restarts whenever a part of it has been sent. */
export async function sendTextFile(
  address: string,
  { headers, signal }: { headers: Record<string, string>; signal?: AbortSignal },
  upload: TextFile,
): Promise<Answered> {
  const abort = new AbortController();
  const { status, body } = await abortable(signal, abort, () =>
    withIdleTimeout(TextFile.idleTimeoutMs, abort, (onMoved) =>
      upload.post(address, { headers, signal: abort.signal, onMoved }),
    ),
  ).catch(throwLostConnection);
  return {
    response: { ok: status >= 200 && status < 300, status },
    text: () => noted(Promise.resolve(body)),
  };
}

/** Notes whether the server has responded. The page of a captive portal doesn't count. */
async function noted(answer: Promise<string>): Promise<string> {
  const said = await answer.catch((error) => {
    noteRequest("lost");
    throw error;
  });
  noteRequest(isHtml(said) ? "lost" : "answered");
  return said;
}

/** Gives a lost connection the same message everywhere. A timeout keeps its own. */
function throwLostConnection(cause: unknown): never {
  throw cause instanceof RequestError ? cause : new Error(NO_CONNECTION, { cause });
}

async function abortable<T>(
  signal: AbortSignal | null | undefined,
  abort: AbortController,
  job: () => Promise<T>,
): Promise<T> {
  const passOn = () => abort.abort();
  if (signal?.aborted) passOn();
  else signal?.addEventListener("abort", passOn);
  try {
    return await job();
  } catch (error) {
    // A request that the app has aborted says nothing about the connection.
    if (!signal?.aborted) noteRequest("lost");
    throw error;
  } finally {
    signal?.removeEventListener("abort", passOn);
  }
}

/** Parses a response that is read in pieces because it may be long. */
export async function parseReplyPieces<Answer>(pieces: AsyncIterable<string>): Promise<Answer> {
  const texts: string[] = [];
  for await (const piece of pieces) texts.push(piece);
  return parseReply(texts.join(""));
}

async function* piecesOf(
  response: Response,
  timeoutMs: number,
  abort: AbortController,
): AsyncGenerator<string> {
  const reader = response.body?.getReader();
  if (!reader) {
    yield await withAbortTimeout(timeoutMs, abort, response.text());
    return;
  }
  const decoder = new TextDecoder();
  let isWhole = false;
  try {
    while (!isWhole) {
      const { done, value } = await withAbortTimeout(timeoutMs, abort, reader.read()).catch(
        throwLostConnection,
      );
      isWhole = done;
      yield decoder.decode(value, { stream: !done });
    }
  } finally {
    // The reader has stopped early, so the rest isn't needed.
    if (!isWhole) abort.abort();
  }
}

/** Runs a job with a timeout: after it, the job is aborted and this fails with "TIMEOUT". */
export const withAbortTimeout = <T>(timeoutMs: number, abort: AbortController, job: Promise<T>): Promise<T> =>
  withIdleTimeout(timeoutMs, abort, () => job);

/** The same for a job that can't be aborted: it continues, but its result is ignored. */
export const withTimeout = <T>(timeoutMs: number, job: Promise<T>): Promise<T> =>
  withAbortTimeout(timeoutMs, new AbortController(), job);

/** Like `withAbortTimeout`, for a job that reports its progress: each report restarts the timeout. */
export async function withIdleTimeout<T>(
  timeoutMs: number,
  abort: AbortController,
  job: (onMoved: () => void) => Promise<T>,
): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isOver = false;
  let giveUp = () => {};
  const late = new Promise<never>((_, reject) => {
    giveUp = () => {
      // Reject before aborting, so that the abort's own error comes too late.
      reject(new RequestError(`Request timed out after ${timeoutMs} ms`, { code: "TIMEOUT" }));
      abort.abort();
    };
  });
  const onMoved = () => {
    clearTimeout(timer);
    if (!isOver) timer = setTimeout(giveUp, timeoutMs);
  };
  onMoved();
  try {
    return await Promise.race([job(onMoved), late]);
  } finally {
    isOver = true;
    clearTimeout(timer);
  }
}
