import { createStore } from 'zustand/vanilla';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { deleteTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { unsentText } from '@/lib/ui/unsentText';
import { dialog } from '@/platform/dialog';
import { isSmallEnough, type PendingChatAttachment, type SentMedia, uploadAttachment } from './attachments';

interface DraftState {
  text: string;
  /** A message has at most one attachment. */
  attachment: PendingChatAttachment | null;
  /** While the message is being sent, its attachment can't be removed. */
  isSending: boolean;
}

const EMPTY: DraftState = { text: '', attachment: null, isSending: false };

/** An unsent message. Its attachment is a temporary copy, which is deleted once it is no longer needed. */
export function createDraft() {
  const store = createStore(() => EMPTY);
  const { getState, setState } = store;
  let uploaded: { uri: string; media: SentMedia } | null = null;
  const fileKeys = createIdempotencyKeys();
  /**
   * Request keys for sending. They belong to the draft, so that a retry after reopening the chat still counts
   * as the same message. Texts and routes have separate keys: sharing a route between two tries of a text must
   * not renew the text's key.
   */
  const keys = { text: createIdempotencyKeys(), route: createIdempotencyKeys() };

  function put(attachment: PendingChatAttachment | null) {
    const before = getState().attachment;
    setState({ attachment });
    if (before?.uri === attachment?.uri) return;
    fileKeys.renew();
    if (before) void deleteTemporaryCacheFile(before.uri);
  }

  /** Uploads each file only once. A retry of the message reuses the earlier upload. */
  async function upload(attachment: PendingChatAttachment): Promise<SentMedia> {
    if (uploaded?.uri !== attachment.uri) {
      uploaded = { uri: attachment.uri, media: await uploadAttachment(attachment, fileKeys) };
    }
    return uploaded.media;
  }

  return {
    store,
    keys,
    write(text: string) {
      // After a lost answer, the message may stand in the chat all the same. Once the user has emptied the
      // field, the same words are a new message.
      if (text.trim() === '') keys.text.renew();
      setState({ text });
    },
    /** Replaces the current attachment, unless the new file is too large. */
    async attach(attachment: PendingChatAttachment) {
      if (await isSmallEnough(attachment)) return put(attachment);
      void deleteTemporaryCacheFile(attachment.uri);
      void dialog.tell('Attachment too large', 'Choose a file that is 25 MB or smaller.');
    },
    detach() {
      if (!getState().isSending) put(null);
    },
    /**
     * Uploads the attachment, then calls `post`. Rejects if the upload fails. The draft stays if `post`
     * resolves to false. Otherwise only what the user has written in the meantime stays.
     */
    async send(post: (message: { content: string } & Partial<SentMedia>) => Promise<boolean>) {
      const { text, attachment, isSending } = getState();
      if (isSending) return;
      const content = text.trim();
      setState({ isSending: true });
      try {
        const media = attachment && (await upload(attachment));
        if (!(await post({ content, ...media }))) return;
        setState({ text: unsentText(getState().text, content) });
        if (attachment && getState().attachment?.uri === attachment.uri) put(null);
      } finally {
        setState({ isSending: false });
      }
    },
    forget() {
      put(null);
      setState(EMPTY);
    },
  };
}

export type Draft = ReturnType<typeof createDraft>;

const drafts = new Map<string, Draft>();

onAccountChange(() => {
  for (const draft of drafts.values()) draft.forget();
  drafts.clear();
});

/** Returns the draft of a conversation. It is kept while the user looks at the map or at another chat. */
export function draftOf(conversationId: string): Draft {
  const draft = drafts.get(conversationId) ?? createDraft();
  drafts.set(conversationId, draft);
  return draft;
}
