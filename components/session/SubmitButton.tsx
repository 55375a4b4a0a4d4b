import ArrowRight from 'lucide-react-native/icons/arrow-right';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

type Props = Pick<ComponentProps<typeof Button>, 'label' | 'spoken' | 'isBusy' | 'disabled' | 'onPress'>;

/** The button that sends a form. */
export function SubmitButton(props: Props) {
  return (
    <View style={!props.isBusy && styles.glow}>
      <Button
        {...props}
        colour={props.isBusy ? colours.greenDeep : colours.green}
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
