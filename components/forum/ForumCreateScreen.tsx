import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useKeepPageOpen } from '@/components/navigation/useKeepPageOpen';
import { useLeaveGuard } from '@/components/navigation/useLeaveGuard';
import { useRunWhenFocused } from '@/components/navigation/useRunWhenFocused';
import { FormScroll, useScrollIntoView } from '@/components/ui/FormScroll';
import { IconButton } from '@/components/ui/IconButton';
import { PageHeader } from '@/components/ui/PageHeader';
import { Segments } from '@/components/ui/Segments';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import { confirm } from '@/lib/confirm';
import { usePickedFiles } from '@/lib/files/usePickedFiles';
import { FORUM_FILES, type UploadedFile } from '@/lib/forum/draftFiles';
import { EMPTY_DRAFT, hasContent, hasTitleAndText, type PostDraft, postContent } from '@/lib/forum/newPost';
import { createSubmission } from '@/lib/forum/writing';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { TagsStep } from './TagsStep';
import { WriteStep } from './WriteStep';

const STEPS = [
  { key: 'write', label: '1 · WRITE' },
  { key: 'tags', label: '2 · TAGS & LOCATION' },
] as const;

const NOT_SENT = 'Could not connect to Scarrowden. Check your connection and try again.';
const FORUM = '/forum';

const askDiscard = () =>
  confirm({
    title: 'Discard this draft?',
    message: 'Your forum post has not been published. You can keep editing or discard it and leave.',
    yes: 'Discard draft',
    no: 'Keep editing',
    isDestructive: true,
  });

/** A new post for the forum, in two steps. */
export function ForumCreateScreen() {
  const session = useSession();
  const files = usePickedFiles<UploadedFile>(FORUM_FILES);
  const { files: listed, isLocked: isPublishing } = useStore(files.store);
  const [submit] = useState(() => createSubmission('/forum/posts'));
  const [draft, setDraft] = useState(EMPTY_DRAFT);
  const [step, setStep] = useState<(typeof STEPS)[number]['key']>('write');
  const [message, setMessage] = useState('');
  const [isPublished, setPublished] = useState(false);

  const isHeld = !isPublished && (isPublishing || listed.length > 0 || hasContent(draft));
  useLeaveGuard(isHeld, async () => !isPublishing && (await askDiscard()), { asksWhenSessionEnds: true });
  useKeepPageOpen(isPublishing);
  const leave = useRunWhenFocused();

  const change = (part: Partial<PostDraft>) => setDraft({ ...draft, ...part });

  async function publish() {
    // The session may have ended while the user was writing.
    if (session === null) return setMessage('You must be logged in to post.');
    setMessage('');
    try {
      await submit(files, postContent(draft));
      setPublished(true);
      leave(() => navigation.back(FORUM));
    } catch (error) {
      if (!isCancelled(error)) setMessage(apiErrorMessage(error, NOT_SENT));
    }
  }

  function go(to: typeof step) {
    if (to === 'tags' && !hasTitleAndText(draft)) return;
    setMessage('');
    setStep(to);
  }

  return (
    <FontScaleLimit value={1.5}>
      <KeyboardAvoidingView behavior="padding" style={styles.screen}>
        <PageHeader
          title="New Forum Post"
          actions={
            <IconButton
              Icon={X}
              label="Close new forum post"
              disabled={isPublishing}
              onPress={() => navigation.back(FORUM)}
            />
          }
        />
        <View style={styles.steps}>
          <Segments options={STEPS} chosen={step} onChoose={go} />
        </View>
        <FormScroll key={step} isLocked={isPublishing} contentContainerStyle={styles.form}>
          {message !== '' && <Message text={message} />}
          {step === 'write' ? (
            <WriteStep
              draft={draft}
              onChange={change}
              files={files}
              onMessage={setMessage}
              onNext={() => go('tags')}
            />
          ) : (
            <TagsStep
              draft={draft}
              onChange={change}
              isPublishing={isPublishing}
              onBack={() => go('write')}
              onPublish={publish}
            />
          )}
        </FormScroll>
      </KeyboardAvoidingView>
    </FontScaleLimit>
  );
}

function Message({ text }: { text: string }) {
  const part = useScrollIntoView(text);
  return (
    <View ref={part}>
      <Text role="alert" style={styles.message}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  steps: { paddingHorizontal: 12, paddingTop: 12 },
  form: { gap: 24, padding: 16, paddingBottom: 40 },
  message: { color: colours.error, fontSize: 15, lineHeight: 21 },
});
