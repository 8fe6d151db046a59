import { z } from "zod";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, type Request, refuse, signedIn, wrapped } from "../app";
import { companiesOf, membershipIn, ownersOf } from "../companies";
import {
  type Conversation,
  conversationsOf,
  conversationWith,
  isFor,
  isWithCoach,
  messagesOf,
  sendMessage,
  staffOf,
} from "../messages";
import { notificationsOf } from "../notify";
import { peopleOf } from "../people";
import { text } from "../shapes";

export function registerMessages({ api, store, accounts }: Platform): void {
  const conversations = conversationsOf(store);
  const messages = messagesOf(store);
  const people = peopleOf(store);
  const companies = companiesOf(store);
  const { looksAfter } = createAccess({ store });

  /** Whether both sides can write. A coach's chat closes with the coaching, a company's with the membership. */
  const isOpen = ({ clientId, companyId, endedAt }: Conversation) => {
    const client = people.get(clientId);
    return (
      !endedAt && (!companyId || Boolean(client && membershipIn(store, companyId, client) === "present"))
    );
  };

  const isIn = (me: string, conversation: Conversation) => {
    const { clientId, staffId, companyId } = conversation;
    if (me === clientId) return isOpen(conversation);
    return companyId ? ownersOf(store, companyId).some(({ id }) => id === me) : me === staffId;
  };

  const conversationOf = (c: Request): Conversation => {
    const me = signedIn(c);
    const conversation = conversations.get(c.req.param("id") ?? "");
    return found(conversation && isIn(me, conversation) ? conversation : null, "Conversation");
  };

  /** Oldest first. */
  const threadOf = ({ id }: Conversation) =>
    messages
      .filter((message) => message.conversationId === id)
      .sort((a, b) => a.createdAt.localeCompare(b.createdAt));

  const shown = (me: string, conversation: Conversation) => {
    const { id, clientId } = conversation;
    const companyId = isWithCoach(store, conversation) ? null : conversation.companyId;
    const other = accounts.get((me === clientId ? staffOf(store, conversation) : clientId) ?? "");
    const thread = threadOf(conversation);
    const latestMessage = thread.at(-1);
    const company = companyId ? companies.get(companyId) : undefined;
    return {
      id,
      clientId,
      companyId,
      company: company && { name: company.name, logoUrl: company.logoUrl },
      otherUser: other && { id: other.id, name: other.name, email: other.email, image: other.image ?? null },
      latestMessage,
      lastMessageAt: latestMessage?.createdAt,
      unreadCount: thread.filter((message) => isFor(me, conversation, message) && !message.readAt).length,
    };
  };

  api.get("/messages", (c) => {
    const me = signedIn(c);
    const own = conversations
      .filter((conversation) => isIn(me, conversation))
      .map((conversation) => shown(me, conversation))
      .sort((a, b) => (b.lastMessageAt ?? "").localeCompare(a.lastMessageAt ?? ""));
    return c.json(wrapped(own));
  });

  api.post("/messages", async (c) => {
    const me = signedIn(c);
    const { recipientId, scope } = await bodyOf(
      c,
      z.object({ recipientId: text, scope: z.literal("company").optional() }),
    );
    found(accounts.get(recipientId), "Recipient");
    const isClient = people.get(me)?.role === "client";
    const [clientId, staffId] = isClient ? [me, recipientId] : [recipientId, me];
    const known = conversations.find(
      (one) => one.clientId === clientId && staffOf(store, one) === staffId && isOpen(one),
    );
    if (!known && !looksAfter(staffId, clientId))
      refuse(403, "You can only write to your own coach or clients", "FORBIDDEN");
    const isForCompany =
      people.get(clientId)?.coachId === staffId
        ? conversations.filter((one) => one.clientId === clientId).some((one) => isWithCoach(store, one))
        : scope === "company";
    const companyId = isForCompany ? (people.get(staffId)?.companyId ?? null) : null;
    return c.json(wrapped(shown(me, conversationWith(store, clientId, staffId, companyId))));
  });

  api.get("/messages/:id", (c) => {
    const me = signedIn(c);
    const conversation = conversationOf(c);
    for (const message of threadOf(conversation)) {
      if (isFor(me, conversation, message) && !message.deliveredAt)
        messages.update(message.id, { deliveredAt: new Date().toISOString() });
    }
    return c.json(wrapped(threadOf(conversation)));
  });

  api.post("/messages/:id", async (c) => {
    const me = signedIn(c);
    const conversation = conversationOf(c);
    if (!isOpen(conversation)) refuse(403, "This coaching has ended", "FORBIDDEN");
    const body = await bodyOf(c, z.object({ content: text, type: z.string().optional() }));
    return c.json(sendMessage(store, conversation, me, body, accounts.get(me)?.name), 201);
  });

  api.put("/messages/:id", (c) => {
    const me = signedIn(c);
    const conversation = conversationOf(c);
    const readAt = new Date().toISOString();
    for (const message of threadOf(conversation)) {
      if (isFor(me, conversation, message) && !message.readAt) messages.update(message.id, { readAt });
    }
    const inbox = notificationsOf(store);
    for (const { id } of inbox.filter((entry) => entry.userId === me && entry.relatedId === conversation.id))
      inbox.update(id, { isRead: true });
    return c.json(wrapped({ readAt }));
  });

  // Deletes the thread for both sides, along with its notifications.
  api.delete("/messages/:id", (c) => {
    const { id } = conversationOf(c);
    messages.removeWhere(({ conversationId }) => conversationId === id);
    notificationsOf(store).removeWhere(({ relatedId }) => relatedId === id);
    conversations.remove(id);
    return c.json(wrapped({ id }));
  });
}
