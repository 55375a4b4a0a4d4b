import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Segments } from '@/components/ui/Segments';
import type { Chat } from '@/lib/messages/chat';
import { type Conversation, conversationEdits, conversationName } from '@/lib/messages/inbox';
import { GroupHeader } from './GroupHeader';
import { GroupMembersTab } from './GroupMembersTab';
import { MemberReport, useMemberReport } from './MemberReport';
import { MemberSection } from './MemberSection';
import { MuteSwitch } from './MuteSwitch';
import { SharedContent } from './SharedContent';
import { useGroupMembers } from './useGroupMembers';

const SHARED = [
  { key: 'media', label: 'Media', spoken: 'media tab' },
  { key: 'files', label: 'Files', spoken: 'files tab' },
  { key: 'gpx', label: 'GPX', spoken: 'GPX tab' },
] as const;
const TABS = [{ key: 'members', label: 'Members', spoken: 'members tab' }, ...SHARED] as const;

interface Props {
  visible: boolean;
  conversation: Conversation;
  chat: Chat;
  currentUserId: string;
  onClose: () => void;
  /** Called when the user looks at the other person's profile. A half-written report stays until they are back. */
  onHide: () => void;
  /** Called when the user has left or deleted the conversation, or blocked the other person. */
  onLeft: () => void;
}

/** The settings, members and shared files of one conversation. Unmounted when it is closed. */
export function ChatSettingsPanel(props: Props) {
  const { visible, conversation, chat, currentUserId, onClose, onHide, onLeft } = props;
  const { id, isGroup, otherParticipants } = conversation;
  const partner = isGroup ? undefined : otherParticipants[0];
  const [tab, setTab] = useState<(typeof TABS)[number]['key']>(isGroup ? 'members' : 'media');
  const [isReporting, setReporting] = useState(false);
  const group = useGroupMembers(conversation, leave);
  const name = conversationName(conversation);
  const report = useMemberReport({ id: partner?.id ?? '', name }, id, () => setReporting(false));

  function hide() {
    setTab('media');
    onHide();
  }

  function leave() {
    conversationEdits.remove(id);
    onLeft();
  }

  return (
    <BottomSheet
      visible={visible}
      title={isReporting ? `Report ${name}` : 'Chat Settings'}
      closeLabel="Close chat settings"
      staysOpenOnOutsideTap={report.draft.details !== ''}
      onClose={onClose}
    >
      {isReporting ? (
        <MemberReport report={report} onBack={() => setReporting(false)} />
      ) : (
        <>
          <MuteSwitch conversationId={id} isGroup={isGroup} />
          {isGroup && <GroupHeader conversation={conversation} people={group.people} />}
          {partner && (
            <MemberSection
              member={partner}
              isReportBusy={report.isSending}
              onReport={() => setReporting(true)}
              onClose={hide}
              onBlocked={leave}
            />
          )}
          <Segments options={isGroup ? TABS : SHARED} chosen={tab} onChoose={setTab} />
          <View style={styles.content}>
            {tab === 'members' ? (
              <GroupMembersTab group={group} currentUserId={currentUserId} />
            ) : (
              <SharedContent kind={tab} chat={chat} />
            )}
          </View>
        </>
      )}
    </BottomSheet>
  );
}

// Keeps the tabs from jumping when the user switches between long and short ones.
const styles = StyleSheet.create({ content: { minHeight: 260 } });
