import { Platform, StyleSheet } from 'react-native';
import { Text } from '@/components/ui/Text';
import type { GuideInlineRun } from '@/lib/guides/inlineText';
import { decodeEntities, stripTags } from '@/lib/guides/markup';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { useGuideLink } from './guideLink';

/** A paragraph with formatting and links. */
export function InlineText({ nodes }: { nodes: readonly GuideInlineRun[] }) {
  const open = useGuideLink();
  return (
    <Text style={styles.body}>
      {nodes.map((run, index) => {
        const key = `${index} ${run.s}`;
        if (run.t === 'link') {
          return (
            <Text
              key={key}
              role="link"
              onPress={() => open(decodeEntities(run.href ?? ''))}
              style={styles.link}
            >
              {run.s}
            </Text>
          );
        }
        const look = [run.bold && styles.bold, run.italic && styles.italic, run.code && styles.code];
        return (
          <Text key={key} style={[...look, run.strike && styles.strike]}>
            {run.strike ? stripTags(run.s) : run.s}
          </Text>
        );
      })}
    </Text>
  );
}

const styles = StyleSheet.create({
  body: { flexShrink: 1, color: colours.soft, fontSize: 16, lineHeight: 26 },
  bold: { color: colours.text, fontWeight: '700' },
  italic: { fontStyle: 'italic' },
  strike: { textDecorationLine: 'line-through' },
  code: {
    color: colours.leaf,
    fontFamily: Platform.OS === 'ios' ? 'Menlo' : 'monospace',
    fontSize: 14,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  link: { color: colours.leaf, textDecorationLine: 'underline' },
});
