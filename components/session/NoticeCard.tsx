import ArrowRight from 'lucide-react-native/icons/arrow-right';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

interface Props {
  /** A success, with a button that leads on. Otherwise a failure, with a button to try again. */
  isSuccess?: boolean;
  title: string;
  text: string;
  button: string;
  spoken?: string;
  onPress: () => void;
}

/** Shown instead of the form. */
export function NoticeCard({ isSuccess = false, title, text, button, spoken, onPress }: Props) {
  const Icon = isSuccess ? CircleCheck : CircleAlert;
  return (
    <View
      aria-live="polite"
      style={[styles.card, { borderColor: isSuccess ? colours.successBorder : colours.errorBorder }]}
    >
      <Icon size={40} strokeWidth={1.8} color={isSuccess ? colours.success : colours.error} />
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      <Text style={styles.text}>{text}</Text>
      <Button
        label={button}
        spoken={spoken}
        end={isSuccess && <ArrowRight size={18} color="#ffffff" />}
        onPress={onPress}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: 12,
    padding: 24,
    borderRadius: 22,
    borderWidth: 1,
    backgroundColor: colours.card,
  },
  title: { fontSize: 20, fontWeight: '700', textAlign: 'center', color: colours.text },
  text: { marginBottom: 8, fontSize: 15, lineHeight: 22, textAlign: 'center', color: colours.textSub },
});
