import { createStore } from 'zustand/vanilla';
import { createRequestKeys } from '@/lib/api/requestKey';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { deleteTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { dialog } from '@/platform/dialog';
import { isSmallEnough, type PendingChatAttachment, type SentMedia, uploadAttachment } from './attachments';

interface DraftState {
  text: string;
  /** At most one file goes with the text. */
  attachment: PendingChatAttachment | null;
  /** It is on its way, so its file can't be taken off. */
  isSending: boolean;
}

const EMPTY: DraftState = { text: '', attachment: null, isSending: false };

/** What somebody is about to say. The copy of its file is removed once nobody needs it. */
export function createDraft() {
  const store = createStore(() => EMPTY);
  const { getState, setState } = store;
  let uploaded: { uri: string; media: SentMedia } | null = null;
  const fileKeys = createRequestKeys();

  function put(attachment: PendingChatAttachment | null) {
    const before = getState().attachment;
    setState({ attachment });
    if (before?.uri === attachment?.uri) return;
    fileKeys.renew();
    if (before) void deleteTemporaryCacheFile(before.uri);
  }

  /** What has arrived once isn't uploaded again. */
  async function upload(attachment: PendingChatAttachment): Promise<SentMedia> {
    if (uploaded?.uri !== attachment.uri) {
      uploaded = { uri: attachment.uri, media: await uploadAttachment(attachment, fileKeys) };
    }
    return uploaded.media;
  }

  return {
    store,
    /**
     * Of what is sent: tried again from another visit to the chat, it is still the same message. A route that is shared
     * between two tries of a text leaves that text's key alone.
     */
    keys: { text: createRequestKeys(), route: createRequestKeys() },
    write: (text: string) => setState({ text }),
    /** Takes the place of the file before, unless it is too large. */
    async attach(attachment: PendingChatAttachment) {
      if (await isSmallEnough(attachment)) return put(attachment);
      void deleteTemporaryCacheFile(attachment.uri);
      void dialog.tell('Attachment too large', 'Choose a file that is 25 MB or smaller.');
    },
    detach() {
      if (!getState().isSending) put(null);
    },
    /** Hands it on, its file uploaded; rejects when that fails. Whatever wasn't taken stays, and so does what is new. */
    async send(post: (message: { content: string } & Partial<SentMedia>) => Promise<boolean>) {
      const { text, attachment, isSending } = getState();
      if (isSending) return;
      const content = text.trim();
      setState({ isSending: true });
      try {
        const media = attachment && (await upload(attachment));
        if (!(await post({ content, ...media }))) return;
        if (getState().text.trim() === content) setState({ text: '' });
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

whenAccountChanges(() => {
  for (const draft of drafts.values()) draft.forget();
  drafts.clear();
});

/** The draft of a conversation waits while somebody looks at the map, or at another chat. */
export function draftOf(conversationId: string): Draft {
  const draft = drafts.get(conversationId) ?? createDraft();
  drafts.set(conversationId, draft);
  return draft;
}
