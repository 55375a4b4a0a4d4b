import ArrowUpRight from 'lucide-react-native/icons/arrow-up-right';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { parseRichDescription, type RichDescriptionBlock } from '@/lib/hills/richText';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { links } from '@/platform/links';

interface Props {
  title: string;
  /** HTML. */
  article: string;
}

/** The article about a hill list, collapsed until the user opens it. */
export function AboutList({ title, article }: Props) {
  const [isOpen, setOpen] = useState(false);
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <View style={styles.panel}>
      <Press aria-expanded={isOpen} onPress={() => setOpen(!isOpen)} style={styles.head}>
        <Text style={styles.title}>About {title}</Text>
        <Chevron size={20} color={colours.muted} />
      </Press>
      {isOpen && (
        <View style={styles.blocks}>
          {parseRichDescription(article).map((block) =>
            block.href ? (
              <Link key={block.text} block={block} />
            ) : (
              <Text key={block.text} style={styles.text}>
                {block.text}
              </Text>
            ),
          )}
        </View>
      )}
    </View>
  );
}

function Link({ block: { text, href } }: { block: RichDescriptionBlock }) {
  const openRichDescriptionLink = useAction(() => links.open(href!), {
    failure: {
      title: 'Could not open this link',
      message: 'Please try again when you have a connection.',
      overridesErrorMessage: true,
    },
  });
  return (
    <Press role="link" aria-label={text} onPress={openRichDescriptionLink.run} style={styles.link}>
      <Text style={styles.linkText}>{text}</Text>
      <ArrowUpRight size={18} color={colours.leaf} />
    </Press>
  );
}

const styles = StyleSheet.create({
  panel: { paddingHorizontal: 16, borderRadius: 18, backgroundColor: CHARCOAL_CARD },
  head: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  title: { flexShrink: 1, color: colours.text, fontSize: 16, fontWeight: '700' },
  blocks: { gap: 12, paddingBottom: 16 },
  text: { color: colours.soft, fontSize: 15, lineHeight: 23 },
  link: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  linkText: { flexShrink: 1, color: colours.leaf, fontSize: 15, fontWeight: '600' },
});
