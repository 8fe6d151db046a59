import { createRequests } from "./owned-requests";

const conversations = createRequests();
const drafts = createRequests();

/** Asks the Messages screen for a conversation, by its id. */
export const requestOpenConversation = conversations.request;
export const takeRequestedConversation = conversations.take;
export const subscribeToConversationRequests = conversations.subscribe;

/** Asks the Messages screen to open the coach's conversation, with a text in its field. */
export const requestComposerDraft = drafts.request;
export const takeRequestedComposerDraft = drafts.take;
export const subscribeToComposerDraftRequests = drafts.subscribe;

let open: string | null = null;

/** The conversation on screen, or null: its messages need no notification. */
export const setOpenConversationId = (id: string | null): void => {
  open = id;
};
export const getOpenConversationId = (): string | null => open;
