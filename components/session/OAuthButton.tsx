import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';

interface Props {
  label: string;
  /** What screen readers say instead of the label. */
  spoken?: string;
  icon: ReactNode;
  /** The colour of the label and the spinner. */
  iconColor: string;
  /** The background. */
  dim: string;
  border: string;
  loading: boolean;
  disabled: boolean;
  onPress: () => void;
}

/** Signs in with another provider's account. */
export function OAuthButton(props: Props) {
  const { label, spoken = label, icon, iconColor, dim, border, loading, onPress } = props;
  const disabled = props.disabled || loading;
  return (
    <Press
      aria-label={spoken}
      aria-busy={loading}
      disabled={disabled}
      onPress={onPress}
      style={[styles.button, { backgroundColor: dim, borderColor: border }, disabled && styles.dimmed]}
    >
      {loading ? <Spinner isIcon colour={iconColor} /> : icon}
      {!loading && <Text style={[styles.label, { color: iconColor }]}>{label}</Text>}
    </Press>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderRadius: 14,
    borderWidth: 1,
  },
  dimmed: { opacity: 0.7 },
  label: { flexShrink: 1, fontSize: 15, fontWeight: '700', textAlign: 'center' },
});
