import LogOut from 'lucide-react-native/icons/log-out';
import Settings from 'lucide-react-native/icons/settings';
import Upload from 'lucide-react-native/icons/upload';
import { View } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { MenuRow } from '@/components/ui/MenuRow';
import { signOut } from '@/lib/session/signOut';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { navigation } from '@/platform/navigation';

interface Props {
  isOpen: boolean;
  onClose: () => void;
}

export function MyTrailsMenu({ isOpen, onClose }: Props) {
  const leaving = useAction(signOut, {
    failure: { title: 'Could not sign out', message: 'Please try again.' },
  });
  const open = (route: string) => () => {
    onClose();
    navigation.push(route);
  };
  return (
    <BottomSheet visible={isOpen} title="Settings" isBusy={leaving.isBusy} onClose={onClose}>
      <View>
        <MenuRow Icon={Upload} label="Import history" onPress={open('/account/imports')} />
        <MenuRow
          Icon={Settings}
          colour={colours.muted}
          label="Account Settings"
          onPress={open('/settings')}
        />
        <MenuRow
          isDanger
          Icon={LogOut}
          label={leaving.isBusy ? 'Signing out…' : 'Sign Out'}
          isBusy={leaving.isBusy}
          onPress={leaving.run}
        />
      </View>
    </BottomSheet>
  );
}
