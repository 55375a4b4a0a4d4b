import Settings from 'lucide-react-native/icons/settings';
import Upload from 'lucide-react-native/icons/upload';
import { View } from 'react-native';
import { SignOutRow, useSignOut } from '@/components/session/SignOutRow';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { MenuRow } from '@/components/ui/MenuRow';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

interface Props {
  isOpen: boolean;
  onClose: () => void;
}

export function MyTrailsMenu({ isOpen, onClose }: Props) {
  const leaving = useSignOut();
  const open = (route: string) => () => {
    onClose();
    navigation.push(route);
  };
  return (
    <BottomSheet
      visible={isOpen}
      title="Settings"
      closeLabel="Close settings menu"
      isBusy={leaving.isBusy}
      onClose={onClose}
    >
      <View>
        <MenuRow Icon={Upload} label="Import history" onPress={open('/account/imports')} />
        <MenuRow
          Icon={Settings}
          colour={colours.muted}
          label="Account Settings"
          onPress={open('/settings')}
        />
        <SignOutRow leaving={leaving} />
      </View>
    </BottomSheet>
  );
}
