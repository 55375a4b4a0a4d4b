import type { LucideIcon } from 'lucide-react-native';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';
import type { TapGuard } from '@/lib/ui/tapGuard';
import { colours } from '@/lib/ui/theme';
import { IconTile } from './IconTile';
import { Press } from './Press';
import { Spinner } from './Spinner';
import { Text } from './Text';

interface Props {
  label: string;
  text?: string;
  Icon?: LucideIcon;
  /** The colour of the icon and its tile, as "#rrggbb". */
  colour?: string;
  onPress: () => void;
  /** What screen readers say instead of the label. */
  spoken?: string;
  hint?: string;
  guard?: TapGuard;
  /** For deleting or signing out: red, and without an arrow. */
  isDanger?: boolean;
  /** For a red row that only opens a page. */
  hasArrow?: boolean;
  /** "link" if the row opens another page or leaves the app. */
  role?: 'button' | 'link';
  isBusy?: boolean;
}

/** A row that leads somewhere or does something, one of several in a menu. */
export function MenuRow(props: Props) {
  const { label, text, Icon, isDanger = false, hasArrow = !isDanger, isBusy = false } = props;
  const colour = isDanger ? colours.error : (props.colour ?? colours.leaf);
  return (
    <Press
      role={props.role}
      aria-label={props.spoken ?? label}
      accessibilityHint={props.hint ?? text}
      aria-busy={isBusy}
      disabled={isBusy}
      guard={props.guard}
      onPress={props.onPress}
      style={styles.row}
    >
      {Icon && <IconTile Icon={Icon} colour={colour} size={40} />}
      <View style={styles.texts}>
        <Text style={[styles.label, isDanger && { color: colour }]}>{label}</Text>
        {text && <Text look="note">{text}</Text>}
      </View>
      {isBusy && <Spinner isIcon colour={colours.muted} />}
      {!isBusy && hasArrow && <ChevronRight size={19} color={colours.faint} />}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  texts: { flex: 1, gap: 2 },
  label: { color: colours.text, fontSize: 16, fontWeight: '600' },
});
