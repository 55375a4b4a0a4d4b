import { Tabs, useFocusEffect, useIsFocused, useRouter } from 'expo-router';
import { getFocusedRouteNameFromRoute, PlatformPressable } from 'expo-router/react-navigation';
import Compass from 'lucide-react-native/icons/compass';
import House from 'lucide-react-native/icons/house';
import MapIcon from 'lucide-react-native/icons/map';
import { type ComponentProps, type ReactNode, useCallback, useState } from 'react';
import { type ColorValue, StyleSheet, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PAGES_TAB, resetPagesOnEntry } from '@/components/navigation/pagesRouter';
import { useRecordingSession } from '@/components/recording/useRecordingSession';
import { SessionLoading } from '@/components/session/SessionLoading';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { Page, usePageWidth } from '@/components/ui/Page';
import { subscribeUploadSheet } from '@/lib/navigation/uploadSheet';
import { hasRecoverableLiveRecordingSession } from '@/lib/session/liveRecordingRole';
import { CHARCOAL, colours } from '@/lib/ui/theme';
import { createTapCheck } from '@/platform/doubleTap';
import { FreezeWhenHidden } from '@/platform/freezeWhenHidden';
import { navigation } from '@/platform/navigation';
import { locationStore } from '@/tasks/locationStore';
import { RecordTabButton } from './RecordTabButton';
import { useSignInGate } from './useSignInGate';

const ACCENT = colours.action;

interface TabIcon {
  color: ColorValue;
  focused: boolean;
}

const TabScene = ({ children }: { children: ReactNode }) => (
  <FreezeWhenHidden isHidden={!useIsFocused()}>{children}</FreezeWhenHidden>
);

function TabButton({ onPress, ...props }: ComponentProps<typeof PlatformPressable>) {
  const [isMeant] = useState(createTapCheck);
  return (
    <PlatformPressable
      {...props}
      onPress={(event) => isMeant(event.nativeEvent, event.currentTarget) && onPress?.(event)}
    />
  );
}

export function TabLayout() {
  const router = useRouter();
  const { bottom, left, right } = useSafeAreaInsets();
  const besidePage = (useWindowDimensions().width - usePageWidth()) / 2;
  const isSignedIn = useSignInGate();
  const recording = useRecordingSession();
  // Several tab layouts can be open, one on top of another. Only the one in front should react.
  useFocusEffect(useCallback(() => subscribeUploadSheet(() => navigation.push('/journal-entry')), []));

  function pressRecord(isSelected: boolean, switchTab: () => void) {
    if (!isSelected) return switchTab();
    if (hasRecoverableLiveRecordingSession(locationStore)) return router.navigate('/(tabs)/record');
    // These replace the parameters of the last visit, which may include `autoStart`. Nothing reads them.
    router.navigate({
      pathname: '/(tabs)/record',
      params: { entry: 'record-tab', reset: String(Date.now()) },
    });
  }

  if (!isSignedIn) return <SessionLoading />;
  return (
    <Tabs
      backBehavior="history"
      UNSTABLE_router={resetPagesOnEntry}
      detachInactiveScreens={false}
      screenLayout={({ route, children }) => (
        <TabScene>
          <Page isWide={route.name === 'map'}>{children}</Page>
        </TabScene>
      )}
      screenOptions={{
        headerShown: false,
        tabBarShowLabel: false,
        tabBarButton: (button) => <TabButton {...button} />,
        tabBarActiveTintColor: ACCENT,
        tabBarInactiveTintColor: colours.muted,
        tabBarStyle: [
          styles.bar,
          {
            height: 60 + bottom,
            paddingBottom: bottom,
            paddingHorizontal: Math.max(left, right, besidePage),
          },
        ],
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
      <Tabs.Screen
        name={PAGES_TAB}
        options={({ route }) => ({
          // The simpler `href: null` doesn't work in options that depend on the route.
          tabBarItemStyle: styles.hidden,
          tabBarButton: () => null,
          ...(getFocusedRouteNameFromRoute(route) === 'forum-create' && { tabBarStyle: { display: 'none' } }),
        })}
      />
    </Tabs>
  );
}

const styles = StyleSheet.create({
  hidden: { display: 'none' },
  bar: { backgroundColor: CHARCOAL, borderTopWidth: 1, borderColor: 'rgba(255,255,255,0.06)' },
  // The tab bar leaves room for a label below each icon, but there are no labels.
  icon: { marginTop: 11 },
  scene: { backgroundColor: CHARCOAL },
  // The round record button sticks out of the tab bar. This keeps the recorder's own buttons away from it, so
  // that nobody presses Stop by mistake.
  belowButton: { paddingBottom: 34 },
});
