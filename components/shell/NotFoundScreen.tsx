import { Redirect, usePathname } from 'expo-router';
import ArrowRight from 'lucide-react-native/icons/arrow-right';
import MapPinOff from 'lucide-react-native/icons/map-pin-off';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { FullScreenNotice } from '@/components/ui/FullScreenNotice';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { webPageRoute } from '@/lib/navigation/returnRoutes';
import { openSignIn } from '@/lib/navigation/signIn';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

export function NotFoundScreen() {
  const isSignedIn = useSession() != null;
  const route = webPageRoute(usePathname());
  if (route) return <Redirect href={route as '/'} />;
  return (
    <FullScreenNotice
      backdrop={<TopoBackground />}
      icon={
        <View style={styles.icon}>
          <MapPinOff size={28} color={colours.action} />
        </View>
      }
      title="This path isn’t available"
      message="The link may be incomplete, or the activity, route or page may have been removed."
    >
      <Button
        label={isSignedIn ? 'Go to Scarrowden' : 'Go to sign in'}
        end={<ArrowRight size={18} color={colours.white} />}
        onPress={() => (isSignedIn ? navigation.replace('/(tabs)') : openSignIn())}
      />
    </FullScreenNotice>
  );
}

const styles = StyleSheet.create({
  icon: {
    width: 60,
    height: 60,
    borderRadius: 30,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(93,122,82,0.12)',
  },
});
