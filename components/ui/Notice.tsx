import type { LucideIcon } from 'lucide-react-native';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import Info from 'lucide-react-native/icons/info';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { Button } from './Button';
import { useScrollIntoView } from './FormScroll';
import { Text } from './Text';

const KINDS = {
  info: { Icon: Info, colour: colours.leaf, role: undefined },
  good: { Icon: CircleCheck, colour: colours.mint, role: 'status' },
  warning: { Icon: TriangleAlert, colour: colours.warning, role: 'status' },
  error: { Icon: CircleAlert, colour: colours.error, role: 'alert' },
} as const;

interface Props {
  kind?: keyof typeof KINDS;
  title?: string;
  text: ReactNode;
  /** Replaces the icon of the kind. */
  Icon?: LucideIcon;
  colour?: string;
  /** A word or two at the right end. */
  tag?: string;
  /** A button that does something about it. */
  action?: { label: string; spoken?: string; onPress: () => void; isBusy?: boolean };
  style?: StyleProp<ViewStyle>;
}

/** A message about the screen or form around it. In a form, it scrolls into view unless it is only "info". */
export function Notice({ kind = 'info', title, text, tag, action, style, ...look }: Props) {
  const { role } = KINDS[kind];
  const { Icon, colour } = { ...KINDS[kind], ...look };
  return (
    <View
      ref={useScrollIntoView(role ? text : null)}
      role={role}
      aria-live={role && 'polite'}
      style={[
        styles.notice,
        { backgroundColor: withOpacity(colour, 0.1), borderColor: withOpacity(colour, 0.3) },
        style,
      ]}
    >
      <Icon size={19} color={colour} />
      <View style={styles.texts}>
        {title && <Text style={[styles.title, { color: colour }]}>{title}</Text>}
        <Text style={[styles.text, !title && kind !== 'info' && { color: colour }]}>{text}</Text>
        {action && <Button {...action} size="small" kind="outline" colour={colour} style={styles.action} />}
      </View>
      {tag && <Text style={[styles.tag, { color: colour }]}>{tag}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { flexDirection: 'row', gap: 10, padding: 12, borderRadius: 14, borderWidth: 1 },
  texts: { flex: 1, gap: 3 },
  title: { fontSize: 15, fontWeight: '700' },
  text: { color: colours.soft, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  action: { alignSelf: 'flex-start', marginTop: 8 },
  tag: { fontSize: 12, fontWeight: '700' },
});
