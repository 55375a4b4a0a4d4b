import BatteryWarningIcon from 'lucide-react-native/icons/battery-warning';
import Zap from 'lucide-react-native/icons/zap';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { SheetMessage } from '@/components/ui/SheetMessage';
import { colours } from '@/lib/ui/theme';
import type { BatteryWarning } from '@/tasks/preStartChecks';

interface Props {
  warning: BatteryWarning | null;
  onProceed: () => void;
  onCancel: () => void;
}

const messageOf = (warning: BatteryWarning) =>
  warning.type === 'low'
    ? {
        Icon: BatteryWarningIcon,
        colour: '#f97316',
        title: `Low Battery (${warning.level}%)`,
        paragraphs: [
          'Your battery is low. For your safety, we recommend charging your phone before heading out—especially in remote areas where you may need to call for help.',
        ],
      }
    : {
        Icon: Zap,
        colour: colours.warning,
        title: 'Battery Saver Is On',
        paragraphs: [
          'Battery Saver limits background processes and will likely stop GPS recording when your screen locks.',
          'Disable it in your phone settings before heading out.',
        ],
      };

export function BatteryWarningModal({ warning, onProceed, onCancel }: Props) {
  const message = warning && messageOf(warning);
  return (
    <BottomSheet staysOpenOnOutsideTap spoken={message?.title} visible={message !== null} onClose={onCancel}>
      {message && <SheetMessage {...message} />}
      <View style={styles.buttons}>
        <Button size="large" kind="outline" label="Cancel" onPress={onCancel} style={styles.button} />
        <Button
          size="large"
          label="Record Anyway"
          colour={message?.colour}
          onPress={onProceed}
          style={styles.button}
        />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  button: { flexGrow: 1 },
});
