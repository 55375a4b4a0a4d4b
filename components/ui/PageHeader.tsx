import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { IconButton } from './IconButton';
import { Text } from './Text';

interface Props {
  title: string;
  /** Beside the title, such as how much is new. */
  mark?: ReactNode;
  /** A few words under the title. */
  subtitle?: string;
  /** Without it there is no way back to draw. */
  onBack?: () => void;
  /** Spoken of the arrow, where it leads to a place with a name. */
  backLabel?: string;
  /** Icon buttons at the far end. */
  actions?: ReactNode;
}

/** The head of a page that lies above the tabs' own: the way back, what this is, and what can be done with it. */
export function PageHeader({ title, mark, subtitle, onBack, backLabel = 'Go back', actions }: Props) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.bar, { paddingTop: top + 6 }, !onBack && styles.withoutBack]}>
      {onBack && <IconButton Icon={ArrowLeft} label={backLabel} colour={colours.soft} onPress={onBack} />}
      <View style={styles.texts}>
        <View style={styles.line}>
          {title !== '' && (
            <Text role="heading" numberOfLines={2} maxFontSizeMultiplier={1.5} style={styles.title}>
              {title}
            </Text>
          )}
          {mark}
        </View>
        {subtitle && (
          <Text numberOfLines={2} maxFontSizeMultiplier={1.5} look="small">
            {subtitle}
          </Text>
        )}
      </View>
      {actions}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 6,
    paddingBottom: 6,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: CHARCOAL_BORDER,
  },
  withoutBack: { paddingLeft: 16 },
  texts: { flex: 1, paddingRight: 8 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: {
    flexShrink: 1,
    color: colours.text,
    fontSize: 19,
    lineHeight: 24,
    fontWeight: '800',
    letterSpacing: -0.3,
  },
});
