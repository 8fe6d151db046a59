import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import { changeDraft } from "@/data/device/pending-messages";
import { withoutLines } from "@/domain/messages/pending";
import { personAsReader } from "@/domain/messages/records";
import { unwrap } from "@/domain/replies";
import {
  useCompanyOffersConsent,
  useLeaveCoach,
  useRefetchMe,
  useSetCompanyOffersConsent,
} from "@/hooks/account";
import { useCurrentUser } from "@/hooks/me";
import { useEnsureConversation, useSendMessage } from "@/hooks/messages/conversations";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";

export type PlansChoice = "keep" | "remove";

interface LeaveForm {
  plans: PlansChoice;
  note: string;
  /** Whether the gym may send offers. */
  acceptsOffers: boolean;
}

/** Ends the coaching. The last note and the consent to offers are sent first: afterwards they would reach nobody. */
export function useLeaving(isOpen: boolean) {
  const { t } = useI18n();
  const me = useCurrentUser();
  /** The coach whom the client was asked about. The company may assign another one meanwhile. */
  const [coach, setCoach] = useState(me?.coach ?? null);
  const consent = unwrap(useCompanyOffersConsent({ enabled: isOpen }).data);
  const company = consent?.company?.name;
  const [state, setState] = useState<"asking" | "leaving" | "left">("asking");
  const [sentNote, setSentNote] = useState("");

  const { mutateAsync: readMe } = useRefetchMe();
  const { mutateAsync: begin } = useEnsureConversation();
  const { mutateAsync: send } = useSendMessage();
  const { mutateAsync: saveOffers } = useSetCompanyOffersConsent();
  const { mutateAsync: leave } = useLeaveCoach();

  /** Sends the note to the coach alone, and only once, even if leaving is retried. */
  const sendNote = async (content: string) => {
    const coachId = coach?.id;
    if (!content || !me?.id || !coachId || content === sentNote) return;
    const conversationId = unwrap(await begin({ recipientId: coachId }))?.id;
    if (!conversationId) return;
    const reader = personAsReader(coachId);
    try {
      await send({ conversationId, content, senderId: me.id, reader });
      setSentNote(content);
    } catch (error) {
      // A message that fails returns to the chat's draft. This one is still in the note's own field, so it is removed
      // there.
      changeDraft(me.id, reader, (draft) => withoutLines(draft, content));
      throw error;
    }
  };

  const confirm = async ({ plans, note, acceptsOffers }: LeaveForm) => {
    setState("leaving");
    const fail = (error: unknown) => {
      setState("asking");
      toast.error(failureText(error, t("app.more.leaveCoach.failed")));
    };
    try {
      const currentCoach = unwrap(await readMe())?.coach;
      if (currentCoach && currentCoach.id !== coach?.id) {
        setCoach(currentCoach);
        return setState("asking");
      }
    } catch (error) {
      return fail(error);
    }
    const failures: unknown[] = [];
    const attempt = (job: Promise<unknown>) => job.catch((error: unknown) => void failures.push(error));
    await attempt(sendNote(note.trim()));
    if (company) await attempt(saveOffers({ accepted: acceptsOffers, source: "leave" }));
    try {
      await leave(plans);
      setState("left");
      if (failures.length > 0) toast.error(failureText(failures[0], t("common.error")));
    } catch (error) {
      fail(error);
    }
  };
  return { state, coach, sentNote, company, acceptedBefore: consent?.accepted ?? false, confirm };
}
