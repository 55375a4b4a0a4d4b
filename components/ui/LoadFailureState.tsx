import ArrowRight from 'lucide-react-native/icons/arrow-right';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { Button } from './Button';
import { Text } from './Text';

/** A button for something that works without the data that failed to load. */
export interface LoadFailureRecoveryAction {
  label: string;
  hint?: string;
  onPress: () => void;
}

interface Props {
  title?: string;
  message?: string;
  onRetry?: () => void;
  retryLabel?: string;
  /** What screen readers say for the "Try again" button. It should name what is loaded. */
  retrySpoken?: string;
  /** A smaller version, for a part of a screen. */
  compact?: boolean;
  recoveryAction?: LoadFailureRecoveryAction;
}

const ROW_MIN_WIDTH = 360;
const ROW_FONT_SCALE_LIMIT = 1.4;

export function LoadFailureState({
  title = 'Could not load this right now',
  message = 'Check your connection and try again.',
  onRetry,
  retryLabel = 'Try again',
  retrySpoken = 'Try loading again',
  compact = false,
  recoveryAction,
}: Props) {
  const { width, fontScale } = useWindowDimensions();
  const inRow = compact && width >= ROW_MIN_WIDTH && fontScale < ROW_FONT_SCALE_LIMIT && !recoveryAction;
  return (
    <View style={[styles.card, compact && styles.compactCard, inRow && styles.row]}>
      <View style={[styles.iconBox, compact && styles.compactIconBox]}>
        <WifiOff size={compact ? 20 : 28} color={colours.muted} strokeWidth={1.8} />
      </View>
      <View style={inRow ? styles.rowTexts : styles.texts}>
        <Text style={[styles.title, compact && styles.compactTitle, !inRow && styles.centred]}>{title}</Text>
        <Text style={[styles.message, !inRow && styles.centred]}>{message}</Text>
      </View>
      <View style={!inRow && styles.buttons}>
        {recoveryAction && (
          <Button
            size="small"
            Icon={ArrowRight}
            label={recoveryAction.label}
            hint={recoveryAction.hint}
            onPress={recoveryAction.onPress}
            style={styles.button}
          />
        )}
        <Button
          size="small"
          kind={recoveryAction ? 'outline' : 'main'}
          Icon={RefreshCw}
          label={retryLabel}
          spoken={retrySpoken}
          onPress={() => onRetry?.()}
          style={[styles.button, inRow && styles.rowButton]}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: 14,
    padding: 24,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: 'rgba(148,163,184,0.16)',
    backgroundColor: CHARCOAL_CARD,
  },
  compactCard: { gap: 12, padding: 14, borderRadius: 14 },
  // Less padding, because the texts need the room.
  row: { flexDirection: 'row', gap: 10, paddingHorizontal: 10 },
  rowButton: { paddingHorizontal: 10 },
  iconBox: {
    width: 58,
    height: 58,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(148,163,184,0.08)',
  },
  compactIconBox: { width: 42, height: 42, borderRadius: 13 },
  texts: { alignItems: 'center', gap: 5 },
  rowTexts: { flex: 1, gap: 2 },
  centred: { textAlign: 'center' },
  title: { color: colours.text, fontSize: 18, fontWeight: '700' },
  compactTitle: { fontSize: 14 },
  message: { color: colours.muted, fontSize: 13, lineHeight: 19 },
  buttons: { alignSelf: 'stretch', alignItems: 'center', gap: 10, marginTop: 4 },
  button: { alignSelf: 'center' },
});
