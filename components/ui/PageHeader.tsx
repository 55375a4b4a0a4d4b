import type { LucideIcon } from 'lucide-react-native';
import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { IconButton } from './IconButton';
import { Text } from './Text';

/** In a narrower window, or with a larger font, the title needs the icon's room. */
const MIN_WIDTH_WITH_ICON = 320;

interface Props {
  /** Before the title, if there is room. */
  icon?: ReactNode;
  title: string;
  /** Beside the title, such as the number of new items. */
  badge?: ReactNode;
  /** A few words under the title. */
  subtitle?: string;
  SubtitleIcon?: LucideIcon;
  /** Adds a back arrow. */
  onBack?: () => void;
  /** What screen readers say for the back arrow, if it leads to a particular place. */
  backLabel?: string;
  /** Icon buttons at the right end. */
  actions?: ReactNode;
}

/** The header of a page with a back arrow. Main screens, such as the feed, have a `ScreenHeader`. */
export function PageHeader(props: Props) {
  const { icon, title, badge, subtitle, SubtitleIcon, onBack, backLabel = 'Go back', actions } = props;
  const { top } = useSafeAreaInsets();
  const { width, fontScale } = useWindowDimensions();
  const hasRoomForIcon = width / fontScale >= MIN_WIDTH_WITH_ICON;
  return (
    <View style={[styles.bar, { paddingTop: top + 6 }, !onBack && styles.withoutBack]}>
      {onBack && <IconButton Icon={ArrowLeft} label={backLabel} colour={colours.soft} onPress={onBack} />}
      {icon && hasRoomForIcon && <View style={styles.icon}>{icon}</View>}
      <View style={styles.texts}>
        <View style={styles.line}>
          {title !== '' && (
            <Text role="heading" numberOfLines={2} maxFontSizeMultiplier={1.5} style={styles.title}>
              {title}
            </Text>
          )}
          {badge}
        </View>
        {subtitle && (
          <View style={styles.subtitle}>
            {SubtitleIcon && <SubtitleIcon size={13} color={colours.muted} />}
            <Text numberOfLines={2} maxFontSizeMultiplier={1.5} look="small" style={styles.words}>
              {subtitle}
            </Text>
          </View>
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
  icon: { marginRight: 6 },
  texts: { flex: 1, paddingRight: 8 },
  subtitle: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  words: { flexShrink: 1 },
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
