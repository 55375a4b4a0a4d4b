import { View } from 'react-native';
import { useStore } from 'zustand';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { Section } from '@/components/ui/Section';
import { Segments } from '@/components/ui/Segments';
import { FORUM_SCOPES, type ForumFeed } from '@/lib/forum/feed';
import { FORUM_SORT_OPTIONS, FORUM_TOPICS } from '@/lib/forum/topics';
import { ChoiceRow } from './ChoiceRow';

interface Props {
  feed: ForumFeed;
  visible: boolean;
  onClose: () => void;
}

export function SortSheet({ feed, visible, onClose }: Props) {
  const { sort } = useStore(feed.filter);
  return (
    <BottomSheet visible={visible} title="Sort posts" onClose={onClose}>
      <View role="radiogroup" aria-label="Sort posts">
        {FORUM_SORT_OPTIONS.map(({ value, label }) => (
          <ChoiceRow
            key={value}
            label={label}
            isChosen={value === sort}
            onPress={() => {
              feed.choose({ sort: value });
              onClose();
            }}
          />
        ))}
      </View>
    </BottomSheet>
  );
}

/** A choice holds at once, behind the sheet. */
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
        <View role="radiogroup" aria-label="Topic">
          <ChoiceRow label="All topics" isChosen={topic === ''} onPress={() => feed.choose({ topic: '' })} />
          {FORUM_TOPICS.map(({ slug, name, description }) => (
            <ChoiceRow
              key={slug}
              label={name}
              text={description}
              isChosen={slug === topic}
              onPress={() => feed.choose({ topic: slug })}
            />
          ))}
        </View>
      </Section>
    </BottomSheet>
  );
}
