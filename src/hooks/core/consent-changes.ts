import { confirmConsent } from "@/data/device/consent";
import type { RequestOptions } from "@/data/server/api";
import { consentRecords } from "@/data/server/endpoints/consent";
import type { ConsentChoices, ConsentSource } from "@/domain/consent";
import { unwrap } from "@/domain/replies";

/** A decision on what data may be used for. */
export interface ConsentDecision {
  choices: ConsentChoices;
  source: ConsentSource;
  anonId: string;
  version: number;
  /** When it was made, by this phone's clock. It tells whether the answer still concerns what is decided. */
  at: number;
}

export async function sendConsent({ at, ...decision }: ConsentDecision, options: RequestOptions) {
  const answer = await consentRecords.save(decision, options);
  confirmConsent(at, unwrap(answer)?.createdAt);
  return answer;
}
