import BellOff from 'lucide-react-native/icons/bell-off';
import { useEffect, useState } from 'react';
import { ToggleRow } from '@/components/ui/ToggleRow';
import { isConversationMuted, setConversationMuted } from '@/lib/messages/muting';
import { useAction } from '@/lib/ui/useAction';

interface Props {
  conversationId: string;
  isGroup: boolean;
}

export function MuteSwitch({ conversationId, isGroup }: Props) {
  const [isMuted, setMuted] = useState(false);
  useEffect(() => {
    void isConversationMuted(conversationId).then(setMuted);
  }, [conversationId]);
  const toggleMute = useAction((muted: boolean) => setConversationMuted(conversationId, muted), {
    failure: { title: 'Notification setting not changed', message: 'Please try again.' },
    skipsAlertOnceClosed: true,
    optimisticUpdate(muted) {
      setMuted(muted);
      return () => setMuted(!muted);
    },
  });
  return (
    <ToggleRow
      Icon={BellOff}
      label="Mute notifications"
      text="Hide alerts and sounds from this chat on this device."
      spoken={isGroup ? 'Mute group notifications' : 'Mute notifications'}
      isOn={isMuted}
      isBusy={toggleMute.isBusy}
      onChange={toggleMute.run}
    />
  );
}
