import Navigation from 'lucide-react-native/icons/navigation';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { BigButton } from './BigButton';
import { SheetMessage } from './SheetMessage';

interface Props {
  visible: boolean;
  /** The phone is being asked. */
  enabling: boolean;
  onEnable: () => void;
  onKeepOpen: () => void;
  onCancel: () => void;
}

export function BackgroundLocationModal({ visible, enabling, onEnable, onKeepOpen, onCancel }: Props) {
  return (
    <BottomSheet visible={visible} onClose={onCancel}>
      <SheetMessage
        Icon={Navigation}
        colour="#a7c39c"
        title="Keep recording when your screen locks"
        paragraphs={[
          'Scarrowden needs background location during an activity so distance, route and elevation stay accurate if you lock your phone or switch apps.',
          'Location is collected only while a recording you start is active. It stops when you finish and is never used for ads.',
        ]}
      />
      <BigButton
        label={enabling ? 'Opening Settings…' : 'Enable background GPS'}
        accessibilityLabel="Enable background GPS"
        icon={<Navigation size={20} color="#ffffff" />}
        fill="#5d7a52"
        isBusy={enabling}
        onPress={onEnable}
      />
      <BigButton label="Keep screen open instead" border="#64748b" disabled={enabling} onPress={onKeepOpen} />
      <BigButton label="Not now" textColour="#cbd5e1" disabled={enabling} onPress={onCancel} />
    </BottomSheet>
  );
}
