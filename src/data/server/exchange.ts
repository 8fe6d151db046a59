import { noteRequest } from "@/platform/network";
import { Parcel } from "@/platform/parcel";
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

export interface Answered {
  response: Pick<Response, "ok" | "status">;
  /** The answer's body. Reading it has a deadline of its own, as long as the one for the answer's head. */
  text: () => Promise<string>;
  /** The same piece by piece, for what may be long: the deadline begins anew with each. */
  pieces?: () => AsyncGenerator<string>;
}

interface Exchange extends Answered {
  response: Response;
}

/** One request under a deadline. Waits for the answer's head only. */
export async function exchange(address: string, init: RequestInit, deadline: number): Promise<Exchange> {
  const abort = new AbortController();
  const response = await abortable(init.signal, abort, () =>
    within(deadline, abort, fetch(address, { ...init, signal: abort.signal })),
  );
  // Such an answer has no text that anybody would read.
  if (response.status === 204) noteRequest("answered");
  return {
    response,
    text: () => noted(within(deadline, abort, response.text())),
    pieces: () => piecesOf(response, deadline, abort),
  };
}

/** Sends a parcel, however long that takes, as long as it moves. */
export async function sendParcel(
  address: string,
  {
    headers,
    credentials,
    signal,
  }: { headers: Record<string, string>; credentials: RequestCredentials; signal?: AbortSignal },
  parcel: Parcel,
): Promise<Answered> {
  const abort = new AbortController();
  const { status, body } = await abortable(signal, abort, () =>
    whileMoving(Parcel.patienceMs, abort, (onMoved) =>
      parcel.post(address, { headers, credentials, signal: abort.signal, onMoved }),
    ),
  ).catch(lostUnlessLate);
  return {
    response: { ok: status >= 200 && status < 300, status },
    text: () => noted(Promise.resolve(body)),
  };
}

/** What was said comes from the server, unless it is a page that something on the way has put in its place. */
async function noted(answer: Promise<string>): Promise<string> {
  const said = await answer.catch((error) => {
    noteRequest("lost");
    throw error;
  });
  noteRequest(isPage(said) ? "lost" : "answered");
  return said;
}

/** Each library has its own words for a connection that broke. */
function lostUnlessLate(cause: unknown): never {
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
    // What the app itself has broken off might have been answered.
    if (!signal?.aborted) noteRequest("lost");
    throw error;
  } finally {
    signal?.removeEventListener("abort", passOn);
  }
}

/** Reads an answer that may be too long to come in one piece. */
export async function parsedPieces<Answer>(pieces: AsyncIterable<string>): Promise<Answer> {
  const texts: string[] = [];
  for await (const piece of pieces) texts.push(piece);
  return parsed(texts.join(""));
}

async function* piecesOf(
  response: Response,
  deadline: number,
  abort: AbortController,
): AsyncGenerator<string> {
  const reader = response.body?.getReader();
  if (!reader) {
    yield await within(deadline, abort, response.text());
    return;
  }
  const decoder = new TextDecoder();
  let isWhole = false;
  try {
    while (!isWhole) {
      const { done, value } = await within(deadline, abort, reader.read()).catch(lostUnlessLate);
      isWhole = done;
      yield decoder.decode(value, { stream: !done });
    }
  } finally {
    // Whoever has read enough needs no more of it.
    if (!isWhole) abort.abort();
  }
}

/** Waits for a job at most so long; then fails with "TIMEOUT" and aborts it. */
export const within = <T>(deadline: number, abort: AbortController, job: Promise<T>): Promise<T> =>
  whileMoving(deadline, abort, () => job);

/** The same for a job that can't be aborted: it goes on, and nobody waits for it. */
export const waitAtMost = <T>(deadline: number, job: Promise<T>): Promise<T> =>
  within(deadline, new AbortController(), job);

/** Like `within`, for a job that tells whenever it gets on: the deadline then begins anew. */
export async function whileMoving<T>(
  deadline: number,
  abort: AbortController,
  job: (onMoved: () => void) => Promise<T>,
): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isOver = false;
  let giveUp = () => {};
  const late = new Promise<never>((_, reject) => {
    giveUp = () => {
      // First the reason, then the abort: its own error would come too late to be heard.
      reject(new RequestError(`Request timed out after ${deadline} ms`, { code: "TIMEOUT" }));
      abort.abort();
    };
  });
  const onMoved = () => {
    clearTimeout(timer);
    if (!isOver) timer = setTimeout(giveUp, deadline);
  };
  onMoved();
  try {
    return await Promise.race([job(onMoved), late]);
  } finally {
    isOver = true;
    clearTimeout(timer);
  }
}
