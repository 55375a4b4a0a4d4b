import { useStore } from 'zustand';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { Choices } from '@/components/ui/Choices';
import { Section } from '@/components/ui/Section';
import { Segments } from '@/components/ui/Segments';
import { FORUM_SCOPES, type ForumFeed } from '@/lib/forum/feed';
import { FORUM_TOPICS } from '@/lib/forum/topics';

const TOPICS = [
  { key: '', label: 'All topics' },
  ...FORUM_TOPICS.map(({ slug, name, description }) => ({ key: slug, label: name, text: description })),
];

interface Props {
  feed: ForumFeed;
  visible: boolean;
  onClose: () => void;
}

/** Each choice applies at once, to the list behind the sheet. */
export function FilterSheet({ feed, visible, onClose }: Props) {
  const { scope, topic } = useStore(feed.filter);
  return (
    <BottomSheet
      visible={visible}
      title="Filter posts"
      subtitle="Choose what appears in your feed"
      onClose={onClose}
      footer={<Button label="Done" onPress={onClose} />}
    >
      <Section title="Show me">
        <Segments
          setting="Show me"
          options={FORUM_SCOPES}
          chosen={scope}
          onChoose={(key) => feed.choose({ scope: key })}
        />
      </Section>
      <Section title="Topic">
        <Choices
          question="Topic"
          options={TOPICS}
          chosen={topic}
          onChoose={(key) => feed.choose({ topic: key })}
        />
      </Section>
    </BottomSheet>
  );
}
