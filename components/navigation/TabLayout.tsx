import { Tabs, useNavigation, useRouter } from 'expo-router';
import { CommonActions } from 'expo-router/react-navigation';
import Compass from 'lucide-react-native/icons/compass';
import House from 'lucide-react-native/icons/house';
import MapIcon from 'lucide-react-native/icons/map';
import { useEffect } from 'react';
import { type ColorValue, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useRecordingSession } from '@/components/recording/useRecordingSession';
import { SessionCheck } from '@/components/session/SessionCheck';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { subscribeUploadSheet } from '@/lib/navigation/uploadSheet';
import { hasRecoverableLiveRecordingSession } from '@/lib/session/liveRecordingRole';
import { CHARCOAL } from '@/lib/ui/theme';
import { locationStore } from '@/tasks/locationStore';
import { RecordTabButton } from './RecordTabButton';
import { useSignInGate } from './useSignInGate';

const ACCENT = '#5d7a52';

/** Screens with the tab bar but without a button in it. */
const HIDDEN_TABS = [
  'profile',
  'regions',
  'fells',
  'classifications',
  'settings',
  'challenges',
  'converter',
  'find-walkers',
  'forum-create',
  'forum',
  'journal-entry',
  'messages',
  'notifications',
  'bug-report',
  'strava-import',
  'weather',
  'record-stub',
  'account',
  'classification',
  'fell',
  'forum-post',
  'guides',
  'region',
  'route',
];

interface TabIcon {
  color: ColorValue;
  focused: boolean;
}

export function TabLayout() {
  const router = useRouter();
  const { bottom } = useSafeAreaInsets();
  const isSignedIn = useSignInGate();
  const recording = useRecordingSession();
  const root = useNavigation();
  useEffect(() => {
    const state = isSignedIn ? root.getState() : undefined;
    const routes = state?.routes.filter(({ name }) => name !== 'login');
    // Signed in, nobody wants to come back to the sign-in screen.
    if (state && routes && routes.length < state.routes.length) {
      root.dispatch(CommonActions.reset({ ...state, routes, index: routes.length - 1 } as never));
    }
  }, [isSignedIn, root]);
  useEffect(() => subscribeUploadSheet(() => router.push('/journal-entry')), [router]);

  function pressRecord(isSelected: boolean, switchTab: () => void) {
    if (!isSelected) return switchTab();
    if (hasRecoverableLiveRecordingSession(locationStore)) return router.navigate('/(tabs)/record');
    // A new value on every press asks the record screen for a fresh start.
    router.navigate({
      pathname: '/(tabs)/record',
      params: { entry: 'record-tab', reset: String(Date.now()) },
    });
  }

  if (!isSignedIn) return <SessionCheck />;
  return (
    <Tabs
      backBehavior="history"
      detachInactiveScreens={false}
      screenOptions={{
        headerShown: false,
        freezeOnBlur: true,
        tabBarShowLabel: false,
        tabBarActiveTintColor: ACCENT,
        tabBarInactiveTintColor: '#94a3b8',
        tabBarStyle: [styles.bar, { height: 60 + bottom, paddingBottom: bottom }],
        tabBarIconStyle: styles.icon,
        sceneStyle: styles.scene,
      }}
    >
      <Tabs.Screen
        name="index"
        options={{
          title: 'Feed',
          tabBarAccessibilityLabel: 'Feed tab',
          tabBarIcon: ({ color, focused }: TabIcon) => (
            <House
              size={26}
              color={color}
              strokeWidth={focused ? 2.5 : 1.8}
              fill={focused ? String(color) : 'none'}
            />
          ),
        }}
      />
      <Tabs.Screen
        name="mytrails"
        options={{
          title: 'My Trails',
          tabBarAccessibilityLabel: 'My Trails tab',
          tabBarIcon: ({ color }: TabIcon) => <CairnIcon size={26} color={String(color)} />,
        }}
      />
      <Tabs.Screen
        name="record"
        options={{
          title: '',
          sceneStyle: [styles.scene, styles.belowButton],
          tabBarButton: (button) => (
            <RecordTabButton
              onPress={(event) =>
                pressRecord(button['aria-selected'] === true, () => button.onPress?.(event))
              }
              isRecording={recording === 'recording'}
              hasRecoverableSession={recording === 'unfinished'}
            />
          ),
        }}
      />
      <Tabs.Screen
        name="explore"
        options={{
          title: 'Explore',
          tabBarAccessibilityLabel: 'Explore tab',
          tabBarIcon: ({ color, focused }: TabIcon) => (
            <Compass size={26} color={String(color)} strokeWidth={focused ? 2.5 : 1.8} />
          ),
        }}
      />
      <Tabs.Screen
        name="map"
        options={{
          title: 'Map',
          tabBarAccessibilityLabel: 'Map tab',
          tabBarIcon: ({ color, focused }: TabIcon) => (
            <MapIcon size={26} color={String(color)} strokeWidth={focused ? 2.5 : 1.8} />
          ),
        }}
      />
      {HIDDEN_TABS.map((name) => (
        <Tabs.Screen
          key={name}
          name={name}
          options={{ href: null, ...(name === 'forum-create' && { tabBarStyle: { display: 'none' } }) }}
        />
      ))}
    </Tabs>
  );
}

const styles = StyleSheet.create({
  bar: { backgroundColor: CHARCOAL, borderTopWidth: 1, borderColor: 'rgba(255,255,255,0.06)' },
  // The bar places icons for a label below them, which it doesn't have.
  icon: { marginTop: 11 },
  scene: { backgroundColor: CHARCOAL },
  // The recorder has its own buttons at the bottom, and the round one stands out of the bar.
  belowButton: { paddingBottom: 14 },
});
