import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { IconButton } from './IconButton';
import { Text } from './Text';

export interface PanelHeaderProps {
  icon?: ReactNode;
  /** A few words above the title. */
  eyebrow?: string;
  /** The colour of the words above the title. */
  colour?: string;
  /** In front of the title, on its line. */
  sign?: ReactNode;
  title: string;
  /** Cuts off a longer title. */
  titleLines?: number;
  /** Beside the title. */
  badge?: ReactNode;
  /** Below the title. */
  children?: ReactNode;
  /** What screen readers say for the close button. */
  closeLabel?: string;
  /** Adds a close button. */
  onClose?: () => void;
  isLocked?: boolean;
}

/** The title of a sheet, a panel or a dialog, with its close button. */
export function PanelHeader({
  icon,
  eyebrow,
  colour,
  sign,
  title,
  titleLines,
  badge,
  children,
  ...cross
}: PanelHeaderProps) {
  const { closeLabel = 'Close', onClose, isLocked } = cross;
  return (
    <View style={styles.head}>
      {icon}
      <View style={styles.texts}>
        {eyebrow && <Text style={[styles.eyebrow, { color: colour }]}>{eyebrow}</Text>}
        <View style={styles.line}>
          {sign}
          <Text role="heading" numberOfLines={titleLines} style={styles.title}>
            {title}
          </Text>
          {badge}
        </View>
        {children}
      </View>
      {onClose && (
        <IconButton Icon={X} label={closeLabel} disabled={isLocked} onPress={onClose} style={styles.cross} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  // A short text is centred, level with the icon and the close button.
  texts: { flex: 1, minHeight: 44, justifyContent: 'center', gap: 2 },
  eyebrow: { fontSize: 11, fontWeight: '700', letterSpacing: 1.2 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  title: {
    flexShrink: 1,
    // Lets browsers break long words, such as the file name of an imported walk.
    minWidth: 0,
    color: colours.text,
    fontSize: 20,
    lineHeight: 26,
    fontWeight: '800',
  },
  cross: { marginRight: -10 },
});
