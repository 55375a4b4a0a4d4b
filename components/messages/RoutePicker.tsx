import MapPin from 'lucide-react-native/icons/map-pin';
import Navigation from 'lucide-react-native/icons/navigation';
import Send from 'lucide-react-native/icons/send-horizontal';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { EmptyState } from '@/components/ui/EmptyState';
import { IconTile } from '@/components/ui/IconTile';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { Press } from '@/components/ui/Press';
import { Segments } from '@/components/ui/Segments';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import type { Chat } from '@/lib/messages/chat';
import type { ChatSharedRoute } from '@/lib/messages/records';
import type { ShareableRouteKind, ShareableRoutes } from '@/lib/messages/routeLibrary';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useExistingLoad } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { RouteFigures } from './SharedRouteCard';

const ROUTE_KINDS = [
  { key: 'completed', label: 'Completed', spoken: 'completed routes' },
  { key: 'planned', label: 'Planned', spoken: 'planned routes' },
  { key: 'saved', label: 'Saved', spoken: 'saved routes' },
] as const;

interface Props {
  chat: Chat;
  /** Kept by the composer, like `routeKind`, so that the picker reopens as it was. */
  routes: ShareableRoutes;
  routeKind: ShareableRouteKind;
  onRouteKind: (routeKind: ShareableRouteKind) => void;
  onClose: () => void;
}

/** Lets the user share one of their routes in the chat. Mounted only while it is open. */
export function RoutePicker({ chat, routes, routeKind, onRouteKind, onClose }: Props) {
  const load = useExistingLoad(routes);
  const shareRoute = useAction(
    async ({ id }: ChatSharedRoute) => {
      if (await chat.sendMessage({ content: '', sharedRouteId: id })) onClose();
    },
    { failure: { title: 'Message not sent', message: 'Please try again.' } },
  );

  return (
    <BottomSheet
      visible
      isList
      title="Share a Route"
      closeLabel="Close route picker"
      isBusy={shareRoute.isBusy}
      onClose={onClose}
    >
      <View style={styles.shelves}>
        <Segments options={ROUTE_KINDS} chosen={routeKind} onChoose={onRouteKind} />
      </View>
      <LoadedPage
        isSheet
        load={load}
        failure={{
          always: 'Your route library could not be loaded. Check your connection and try again.',
        }}
      >
        {(value) => (
          <FlatList
            data={value[routeKind]}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => (
              <RouteRow
                route={item}
                isBusy={item.id === shareRoute.busyWith?.[0].id}
                disabled={shareRoute.isBusy}
                onPress={() => shareRoute.run(item)}
              />
            )}
            ListEmptyComponent={<EmptyState Icon={Navigation} title={`No ${routeKind} routes yet.`} />}
            contentContainerStyle={styles.list}
          />
        )}
      </LoadedPage>
    </BottomSheet>
  );
}

interface RowProps {
  route: ChatSharedRoute;
  isBusy: boolean;
  disabled: boolean;
  onPress: () => void;
}

const RouteRow = ({ route, isBusy, disabled, onPress }: RowProps) => (
  <Press
    aria-label={`Send route ${route.name}`}
    aria-busy={isBusy}
    disabled={disabled}
    onPress={onPress}
    style={styles.row}
  >
    <IconTile Icon={MapPin} colour={colours.leaf} size={42} />
    <View style={styles.texts}>
      <Text numberOfLines={1} style={styles.name}>
        {route.name}
      </Text>
      <RouteFigures route={route} />
    </View>
    {isBusy ? <Spinner isIcon colour={colours.leaf} /> : <Send size={19} color={colours.leaf} />}
  </Press>
);

const styles = StyleSheet.create({
  shelves: { paddingHorizontal: 16, paddingBottom: 8 },
  list: { paddingHorizontal: 16, paddingBottom: 16 },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  texts: { flex: 1, gap: 2 },
  name: { color: colours.text, fontSize: 16, fontWeight: '600' },
});
