import ArrowRight from 'lucide-react-native/icons/arrow-right';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { Section } from '@/components/ui/Section';
import { TextField } from '@/components/ui/TextField';
import { type DraftFiles, MAX_FORUM_FILES } from '@/lib/forum/draftFiles';
import { hasTitleAndText, MAX_TOPICS, type PostDraft, toggleTopic } from '@/lib/forum/newPost';
import { FORUM_TOPICS } from '@/lib/forum/topics';
import { AttachButtons } from './AttachButtons';
import { DraftFileList } from './DraftFileList';

interface Props {
  draft: PostDraft;
  onChange: (part: Partial<PostDraft>) => void;
  files: DraftFiles;
  onMessage: (message: string) => void;
  onNext: () => void;
}

export function WriteStep({ draft, onChange, files, onMessage, onNext }: Props) {
  const { topics, title, body } = draft;
  const fileCount = useStore(files.store).files.length;
  return (
    <>
      <Section
        isField
        title={`Topics * · choose up to ${MAX_TOPICS}`}
        text={`${topics.length}/${MAX_TOPICS} selected`}
      >
        <ChipRow wraps label="Topics">
          {FORUM_TOPICS.map(({ slug, name }) => (
            <Chip
              key={slug}
              role="checkbox"
              label={name}
              spoken={`${name} topic`}
              isOn={topics.includes(slug)}
              onPress={() => {
                onMessage('');
                onChange({ topics: toggleTopic(topics, slug) });
              }}
            />
          ))}
        </ChipRow>
      </Section>
      <TextField
        label="Title *"
        spoken="Post title"
        placeholder="What do you want to discuss?"
        maxLength={160}
        showsCount
        value={title}
        onChangeText={(value) => onChange({ title: value })}
      />
      <TextField
        label="Your Post *"
        spoken="Post body"
        placeholder="Share your experience, question, or knowledge… Be as detailed as you like."
        multiline
        isLong
        maxLength={20_000}
        value={body}
        onChangeText={(value) => onChange({ body: value })}
      />
      <Section isField title="Attachments" text={`${fileCount}/${MAX_FORUM_FILES} · photos or GPX routes`}>
        {fileCount > 0 && <DraftFileList list={files} />}
        <AttachButtons list={files} to="forum post" onMessage={onMessage} />
      </Section>
      <Button
        label="Next: Tags"
        spoken="Next: tags and location"
        Icon={ArrowRight}
        disabled={!hasTitleAndText(draft) || topics.length === 0}
        onPress={onNext}
      />
    </>
  );
}
