import { useEffect, useState } from "react";
import { type AccountFinding, findAccount } from "@/data/server/find-account";

const MIN_LENGTH = 3;
const PAUSE_MS = 600;

/** Checks while typing whether there is an account with this name. */
export function useAccountCheck(typed: string): AccountFinding | "checking" {
  const identifier = typed.trim();
  const isLongEnough = identifier.length >= MIN_LENGTH;
  const [answer, setAnswer] = useState<{ identifier: string; finding: AccountFinding }>({
    identifier: "",
    finding: "idle",
  });

  useEffect(() => {
    if (!isLongEnough) return;
    const abort = new AbortController();
    const pause = setTimeout(async () => {
      const finding = await findAccount(identifier, abort.signal);
      if (!abort.signal.aborted) setAnswer({ identifier, finding });
    }, PAUSE_MS);
    return () => {
      clearTimeout(pause);
      abort.abort();
    };
  }, [identifier, isLongEnough]);

  if (!isLongEnough) return "idle";
  return answer.identifier === identifier ? answer.finding : "checking";
}
