import BatteryWarningIcon from 'lucide-react-native/icons/battery-warning';
import Zap from 'lucide-react-native/icons/zap';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import type { BatteryWarning } from '@/tasks/preStartChecks';
import { BigButton } from './BigButton';
import { SheetMessage } from './SheetMessage';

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
        colour: '#fbbf24',
        title: 'Battery Saver Is On',
        paragraphs: [
          'Battery Saver limits background processes and will likely stop GPS recording when your screen locks.',
          'Disable it in your phone settings before heading out.',
        ],
      };

export function BatteryWarningModal({ warning, onProceed, onCancel }: Props) {
  const message = warning && messageOf(warning);
  return (
    <BottomSheet visible={message !== null} onClose={onCancel}>
      {message && <SheetMessage {...message} />}
      <View style={styles.buttons}>
        <BigButton label="Cancel" border="#64748b" onPress={onCancel} />
        <BigButton label="Record Anyway" fill={message?.colour} textColour="#111111" onPress={onProceed} />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({ buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 } });
