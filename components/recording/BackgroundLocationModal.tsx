import Navigation from 'lucide-react-native/icons/navigation';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { SheetMessage } from '@/components/ui/SheetMessage';
import { colours } from '@/lib/ui/theme';

const TITLE = 'Keep recording when your screen locks';

interface Props {
  visible: boolean;
  /** The phone is asking the user for the permission. */
  enabling: boolean;
  onEnable: () => void;
  onKeepOpen: () => void;
  onCancel: () => void;
}

export function BackgroundLocationModal({ visible, enabling, onEnable, onKeepOpen, onCancel }: Props) {
  return (
    <BottomSheet staysOpenOnOutsideTap spoken={TITLE} visible={visible} onClose={onCancel}>
      <SheetMessage
        Icon={Navigation}
        colour={colours.leaf}
        title={TITLE}
        paragraphs={[
          'Scarrowden needs background location during an activity so distance, route and elevation stay accurate if you lock your phone or switch apps.',
          'Location is collected only while a recording you start is active. It stops when you finish and is never used for ads.',
        ]}
      />
      <Button
        size="large"
        label={enabling ? 'Opening Settings…' : 'Enable background GPS'}
        spoken="Enable background GPS"
        Icon={Navigation}
        isBusy={enabling}
        onPress={onEnable}
      />
      <Button
        size="large"
        kind="outline"
        label="Keep screen open instead"
        disabled={enabling}
        onPress={onKeepOpen}
      />
      <Button size="large" kind="quiet" label="Not now" disabled={enabling} onPress={onCancel} />
    </BottomSheet>
  );
}
