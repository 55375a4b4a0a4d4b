import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { GuideBlock } from '@/lib/guides/articleText';
import { decodeEntities } from '@/lib/guides/markup';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { GuidePicture } from './GuidePicture';
import { GuideTable } from './GuideTable';
import { useGuideLink } from './guideLink';
import { InlineText } from './InlineText';
import { LinkButton } from './LinkButton';

/** One heading, paragraph, list or other piece of an article. */
export function BlockRenderer({ block }: { block: GuideBlock }) {
  switch (block.btype) {
    case 'hr':
      return <View style={styles.rule} />;
    case 'heading':
      return (
        <Text role="heading" aria-level={block.level} style={[styles.heading, headingLook(block.level)]}>
          {block.text}
        </Text>
      );
    case 'para':
      return <InlineText nodes={block.children} />;
    case 'blockquote':
      return (
        <View style={styles.quote}>
          <InlineText nodes={block.children} />
        </View>
      );
    case 'ul':
    case 'ol':
      return (
        <View role="list" style={styles.list}>
          {block.items.map((item, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the items of a list never change their order.
            <View key={index} role="listitem" style={styles.item}>
              <Text style={styles.marker}>{block.btype === 'ul' ? '•' : `${index + 1}.`}</Text>
              <InlineText nodes={item} />
            </View>
          ))}
        </View>
      );
    case 'table':
      return <GuideTable headers={block.headers} rows={block.rows} />;
    case 'image':
      return <GuidePicture src={block.src} credit={block.credit} />;
    case 'cta':
      return <LinkButton label={block.text} href={block.href} />;
    case 'hillGrid':
      return (
        <Cards
          cards={block.pills.map(({ name, detail, href }) => ({ name, text: detail, href }))}
          look={styles.detail}
        />
      );
    case 'resourceGrid':
      return (
        <Cards
          cards={block.cards.map(({ name, description, href }) => ({ name, text: description, href }))}
          look={styles.description}
        />
      );
  }
}

const headingLook = (level: number) => (level === 2 ? styles.second : level === 3 ? styles.third : undefined);

interface CardsProps {
  cards: { name: string; text: string; href?: string }[];
  look: object;
}

/** Links as cards, two per row. */
function Cards({ cards, look }: CardsProps) {
  const open = useGuideLink();
  return (
    <View style={styles.cards}>
      {cards.map(({ name, text, href }) => (
        <Press
          // The name alone isn't unique: many hills are called Càrn Mòr.
          key={`${name} ${href}`}
          role="link"
          aria-label={text ? `${name}, ${text}` : name}
          onPress={() => open(href && decodeEntities(href))}
          style={styles.card}
        >
          <Text style={styles.name}>{name}</Text>
          {text !== '' && <Text style={look}>{text}</Text>}
        </Press>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  rule: { height: 1, marginVertical: 12, backgroundColor: 'rgba(255,255,255,0.1)' },
  heading: { marginTop: 10, color: colours.text, fontSize: 16, fontWeight: '600' },
  second: { marginTop: 18, fontSize: 22, lineHeight: 28, fontWeight: '700' },
  third: { marginTop: 12, fontSize: 18, lineHeight: 24 },
  quote: {
    padding: 14,
    borderLeftWidth: 3,
    borderLeftColor: colours.action,
    borderRadius: 8,
    backgroundColor: 'rgba(93,122,82,0.1)',
  },
  list: { gap: 10 },
  item: { flexDirection: 'row', gap: 10 },
  marker: { minWidth: 18, color: colours.leaf, fontSize: 16, lineHeight: 26, fontWeight: '700' },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  card: {
    // Two per row.
    flexBasis: '46%',
    flexGrow: 1,
    minHeight: 56,
    justifyContent: 'center',
    gap: 3,
    padding: 12,
    borderRadius: 14,
    backgroundColor: CHARCOAL_CARD,
  },
  name: { color: colours.text, fontSize: 16, fontWeight: '600' },
  detail: { color: colours.leaf, fontSize: 14 },
  description: { color: colours.muted, fontSize: 14, lineHeight: 19 },
});
