import Bell from 'lucide-react-native/icons/bell';
import CheckCheck from 'lucide-react-native/icons/check-check';
import Mountain from 'lucide-react-native/icons/mountain';
import Trash2 from 'lucide-react-native/icons/trash-2';
import Users from 'lucide-react-native/icons/users';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { CountBadge } from '@/components/ui/CountBadge';
import { IconButton } from '@/components/ui/IconButton';
import { ListScreen } from '@/components/ui/ListScreen';
import { PageHeader } from '@/components/ui/PageHeader';
import { Segments } from '@/components/ui/Segments';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { useBlockedMembers } from '@/lib/community/memberBlocked';
import { isInSection, type Section } from '@/lib/notifications/list';
import type { AppNotification } from '@/lib/notifications/record';
import { useNotificationUnreadCount } from '@/lib/notifications/useNotificationUnreadCount';
import { countWithNoun } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { usePagesState } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { NotificationRow } from './NotificationRow';
import { type NotificationActions, useNotificationActions } from './useNotificationActions';

const SECTIONS = [
  { key: 'all', label: 'All', Icon: Bell },
  { key: 'community', label: 'Community', Icon: Users },
  { key: 'forum', label: 'Mountain Forum', Icon: Mountain },
] as const;

const MARK_ALL = 'Mark all notifications as read';
/** From this width on, the header has room for a button with text. */
const ROOMY_WIDTH = 410;

const ALL_READ = { Icon: Bell, title: 'All caught up', text: 'No new notifications right now.' };
const NONE_HERE = { Icon: CheckCheck, title: 'Nothing here yet', text: 'Try another notification filter.' };

export function NotificationsScreen() {
  const actions = useNotificationActions();
  const [section, setSection] = useState<Section>('all');
  const blocked = useBlockedMembers();
  const isHeard = ({ actor }: AppNotification) => !actor?.id || !blocked.has(actor.id);
  const items = usePagesState(actions.list.pages).items?.filter(isHeard) ?? [];
  return (
    <ListScreen
      header={
        <>
          <TopoBackground />
          <Header actions={actions} isEmpty={items.length === 0} />
          {items.length > 0 && <SectionBar items={items} chosen={section} onChoose={setSection} />}
        </>
      }
      pages={actions.list.pages}
      select={(all) => all.filter((item) => isInSection(section, item) && isHeard(item))}
      row={(item) => <NotificationRow item={item} actions={actions} />}
      empty={items.length > 0 ? NONE_HERE : ALL_READ}
      loadingMore="Loading older notifications"
      searchingText={'Checking older notifications…\nLooking for items in this section.'}
      failure="Notifications could not be loaded."
    />
  );
}

function Header({ actions, isEmpty }: { actions: NotificationActions; isEmpty: boolean }) {
  const unread = useNotificationUnreadCount(false);
  const { markAllRead, deleteAll } = actions;
  const isBusy = markAllRead.isBusy || deleteAll.isBusy;
  const { width, fontScale } = useWindowDimensions();
  const hasRoom = width / fontScale >= ROOMY_WIDTH;
  return (
    <PageHeader
      icon={<Bell size={20} color={colours.leaf} />}
      title="Notifications"
      badge={unread > 0 && <CountBadge count={unread} />}
      onBack={() => navigation.back('/(tabs)')}
      backLabel="Back"
      actions={
        <>
          {unread > 0 &&
            (hasRoom ? (
              <Button
                kind="quiet"
                size="small"
                Icon={CheckCheck}
                label="Mark all read"
                spoken={MARK_ALL}
                colour={colours.leaf}
                isBusy={markAllRead.isBusy}
                disabled={isBusy}
                onPress={markAllRead.run}
                style={styles.markAll}
              />
            ) : (
              <IconButton
                Icon={CheckCheck}
                label={MARK_ALL}
                colour={colours.leaf}
                isBusy={markAllRead.isBusy}
                disabled={isBusy}
                onPress={markAllRead.run}
              />
            ))}
          {(!isEmpty || unread > 0) && (
            <IconButton
              Icon={Trash2}
              label="Clear all notifications"
              colour={colours.error}
              size={20}
              isBusy={deleteAll.isBusy}
              disabled={isBusy || isEmpty}
              onPress={deleteAll.run}
            />
          )}
        </>
      }
    />
  );
}

interface SectionBarProps {
  items: AppNotification[];
  chosen: Section;
  onChoose: (section: Section) => void;
}

const SectionBar = ({ items, chosen, onChoose }: SectionBarProps) => (
  <View style={styles.sections}>
    <Segments
      options={SECTIONS.map((option) => {
        const here = items.filter((item) => isInSection(option.key, item));
        const newCount = here.filter(({ isRead }) => !isRead).length;
        const parts = [
          option.label,
          countWithNoun(here.length, 'notification'),
          newCount > 0 && `${newCount} unread`,
        ];
        return { ...option, newCount, spoken: parts.filter(Boolean).join(', ') };
      })}
      chosen={chosen}
      onChoose={onChoose}
    />
  </View>
);

const styles = StyleSheet.create({
  markAll: { paddingHorizontal: 0, gap: 5 },
  sections: { paddingHorizontal: 12, paddingTop: 10 },
});
