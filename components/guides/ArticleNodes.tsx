import { useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from '@/components/ui/Text';
import { isInTableOfContents, type ReadArticle } from '@/lib/guides/article';
import type { GuideBlock } from '@/lib/guides/articleText';
import { guideImageUri } from '@/lib/guides/images';
import { stripTags } from '@/lib/guides/markup';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { BlockRenderer } from './BlockRenderer';
import { GuidePicture } from './GuidePicture';
import { GuideTable } from './GuideTable';
import { LinkButton } from './LinkButton';

/** Called with each heading's distance from the top of the page. */
type OnHeadingOffset = (heading: number, top: number) => void;

interface Props {
  parts: ReadArticle['parts'];
  onHeadingOffset: OnHeadingOffset;
}

/** The body of an article. Headings are measured from its parent, which must be the page's scroll view. */
export function ArticleNodes({ parts, onHeadingOffset }: Props) {
  return parts.map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the parts of an article keep their order.
    <ArticlePart key={index} part={part} onHeadingOffset={onHeadingOffset} />
  ));
}

interface PartProps extends Pick<Props, 'onHeadingOffset'> {
  part: Props['parts'][number];
}

function ArticlePart({ part, onHeadingOffset }: PartProps) {
  const { node, blocks, startHeadingIndex } = part;
  const { src, credit, text, label, url, href, title, items, cards, cardStyle } = node.attrs;
  switch (node.type) {
    case 'imageCard': {
      const address = guideImageUri(src);
      return (
        address && (
          <View style={styles.part}>
            <GuidePicture src={address} credit={credit} />
          </View>
        )
      );
    }
    case 'textCard':
      return (
        blocks.length > 0 && (
          <ArticleTextSection
            blocks={blocks}
            startHeadingIndex={startHeadingIndex}
            cardExtra={LOOKS.get(cardStyle ?? '')}
            onHeadingOffset={onHeadingOffset}
          />
        )
      );
    case 'featureGrid':
      return (
        <View style={styles.part}>
          {items.map((item) => (
            <View key={item.title + item.description} style={styles.feature}>
              {item.title !== '' && <Text look="name">{item.title}</Text>}
              {item.description !== '' && <Text look="reading">{item.description}</Text>}
            </View>
          ))}
        </View>
      );
    case 'infoCardGrid':
      return (
        <View style={styles.part}>
          {title && <Text style={styles.title}>{title}</Text>}
          <GuideTable
            rows={cards.map((card) => [stripTags(card.title), stripTags(card.content || card.description)])}
          />
        </View>
      );
    case 'buttonCard':
    case 'ctaButton':
    case 'linkCard': {
      const caption = text || label;
      return (
        caption && (
          <View style={styles.part}>
            <LinkButton label={caption} href={url || href} />
          </View>
        )
      );
    }
    default:
      return null;
  }
}

interface SectionProps {
  blocks: GuideBlock[];
  startHeadingIndex: number;
  cardExtra?: StyleProp<ViewStyle>;
  onHeadingOffset: OnHeadingOffset;
}

/** Reports its headings' positions at every layout change, because a picture above may load late. */
function ArticleTextSection({ blocks, startHeadingIndex, cardExtra, onHeadingOffset }: SectionProps) {
  const top = useRef<number | null>(null);
  const tops = useRef(new Map<number, number>());
  function report() {
    if (top.current === null) return;
    for (const [heading, inside] of tops.current) onHeadingOffset(heading, top.current + inside);
  }
  return (
    <View
      onLayout={({ nativeEvent }) => {
        top.current = nativeEvent.layout.y;
        report();
      }}
      style={[styles.part, cardExtra]}
    >
      {blocks.map((block, index) => {
        const number = isInTableOfContents(block)
          ? startHeadingIndex + blocks.slice(0, index).filter(isInTableOfContents).length
          : null;
        return (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: the blocks of an article keep their order.
            key={index}
            onLayout={({ nativeEvent }) => {
              if (number === null) return;
              tops.current.set(number, nativeEvent.layout.y);
              report();
            }}
          >
            <BlockRenderer block={block} />
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 14, marginHorizontal: 16, marginTop: 18 },
  feature: { gap: 4, padding: 14, borderRadius: 14, backgroundColor: CHARCOAL_CARD },
  title: { color: colours.text, fontSize: 18, fontWeight: '700' },
  yellow: {
    paddingVertical: 12,
    paddingHorizontal: 14,
    borderLeftWidth: 4,
    borderLeftColor: '#f59e0b',
    borderRadius: 8,
    backgroundColor: 'rgba(245,158,11,0.06)',
  },
  green: {
    padding: 14,
    borderRadius: 10,
    borderWidth: 1,
    borderColor: 'rgba(93,122,82,0.3)',
    backgroundColor: 'rgba(93,122,82,0.07)',
  },
  amber: {
    padding: 14,
    borderRadius: 10,
    borderWidth: 1,
    borderColor: 'rgba(245,158,11,0.2)',
    backgroundColor: 'rgba(245,158,11,0.08)',
  },
});

/** Card styles, by the names that the editor uses. */
const LOOKS = new Map<string, ViewStyle>([
  ['yellow-border', styles.yellow],
  ['blue-accent', styles.green],
  ['highlight', styles.amber],
]);
