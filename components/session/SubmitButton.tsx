import ArrowRight from 'lucide-react-native/icons/arrow-right';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

type Props = Pick<ComponentProps<typeof Button>, 'label' | 'spoken' | 'isBusy' | 'disabled' | 'onPress'>;

/** The button that sends a form. While it does, it shows only a spinner. */
export function SubmitButton({ label, spoken = label, isBusy, ...button }: Props) {
  return (
    <View style={!isBusy && styles.glow}>
      <Button
        {...button}
        label={isBusy ? '' : label}
        spoken={spoken}
        isBusy={isBusy}
        colour={isBusy ? colours.greenDeep : colours.green}
        style={isBusy && styles.busy}
        end={
          <View style={styles.disc}>
            <ArrowRight size={15} color="#ffffff" strokeWidth={2.5} />
          </View>
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  busy: { opacity: 0.75 },
  glow: { borderRadius: 14, boxShadow: '0 6px 20px rgba(93,122,82,0.35)' },
  disc: {
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.2)',
  },
});
